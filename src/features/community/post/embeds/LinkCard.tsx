/*
 * Renders a link in a post as a card that opens the page outside the app. The embed's data is
 * turned into the link as written, which is displayed, and then into a normalized address, which a
 * tap opens if it is a web page. The preview is requested once `useInView` reports the card as
 * near. If that request fails, the host serves as the title and the link still works.
 */
import { useQuery } from '@tanstack/react-query'

import type { JsonValue } from '#/core/json'
import { parseUrl } from '#/core/url'
import { useTexts } from '#/l10n'
import { openUrlExternally } from '#/platform/links'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

import { isWebPage, linkUrl, linkPreviewProvider, normalizeUrl } from './link-preview'
import { useInView } from './use-in-view'

/** A link in a post, with the title, the description and the image of its page. */
export function LinkCard({ data }: { data: JsonValue }) {
  const t = useTexts()
  const { element, isNear } = useInView()
  const link = linkUrl(data)
  // For "quorvi.test/a" the normalized address counts as a web page and opens.
  // "javascript:alert(1)" does not, so a tap on it does nothing.
  const url = normalizeUrl(link)
  const { data: preview, error } = useQuery({ ...linkPreviewProvider(link), enabled: isNear && link !== '' })
  // Also true while the query waits for the card to come near, so the indicator shows from the
  // start. The query of an empty link is never enabled; without the last condition its indicator
  // would never go away.
  const isLoading = !preview && !error && link !== ''
  return (
    <div ref={element} className="my-8 w-1/2 min-w-170">
      <button
        type="button"
        onClick={() => void (isWebPage(url) && openUrlExternally(url))}
        className="press block w-full overflow-hidden rounded-8 bg-white text-left whitespace-normal shadow-card inset-ring-1 inset-ring-grey-200"
      >
        {preview?.imageUrl && <QuorviCachedNetworkImage url={preview.imageUrl} className="aspect-video w-full" />}
        <span className="grid gap-4 p-12">
          {isLoading ? (
            <span className="grid h-60 place-items-center">
              <MediumPulseLoadingIndicator />
            </span>
          ) : (
            <>
              <b className="line-clamp-2 text-14/20">{preview?.title ?? parseUrl(url)?.host ?? t.untitled}</b>
              <span className="line-clamp-2 text-12/17 text-grey-700">
                {error ? t.linkPreviewFailed : (preview?.description ?? t.noDescription)}
              </span>
            </>
          )}
          <span className="truncate text-11 text-accessible-primary underline">{link}</span>
        </span>
      </button>
    </div>
  )
}
