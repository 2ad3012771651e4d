import type { JsonValue } from '#/core/json'
import { useTexts } from '#/l10n'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

/**
 * Whether the image was uploaded for a post. URLs of other servers are not loaded: those servers would learn who reads the
 * post, and could send a file of any size.
 */
export const isUploaded = (data: JsonValue): data is string =>
  typeof data === 'string' && !/^\s*([a-z][\w+.-]*:)?\/\//i.test(data)

/** The height is limited, so that readers can scroll past any image. */
export function PostPicture({ data }: { data: JsonValue }) {
  const t = useTexts()
  return (
    isUploaded(data) && (
      <QuorviCachedNetworkImage url={data} alt={t.picture} fit="fitWidth" className="my-8 max-h-4000 rounded-16" />
    )
  )
}
