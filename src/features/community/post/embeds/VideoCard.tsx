/*
 * Renders a video in a post as a card with its picture, title, channel, views and age. The details
 * are requested once `useInView` reports the card as near, and an indicator fills the card until
 * they arrive. The `videoId` in the response, not the link in the post, then determines both the
 * picture's address and the video that a tap opens.
 */
import { useQuery } from '@tanstack/react-query'

import type { JsonValue } from '#/core/json'
import { useTexts } from '#/l10n'
import { Environment } from '#/platform/environment'
import { openVideo } from '#/platform/links/videos'
import { PlayFillIcon } from '#/ui/icons'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

import { useInView } from './use-in-view'
import { formatVideoAge, formatViews, videoUrl, videoInfoProvider } from './video-info'

/** A video in a post. A tap on its image plays it outside the app. */
export function VideoCard({ data }: { data: JsonValue }) {
  const t = useTexts()
  const { element, isNear } = useInView()
  const { data: video, error } = useQuery({ ...videoInfoProvider(videoUrl(data)), enabled: isNear })
  // An error replaces the whole card, unlike in `LinkCard`. Below this line a missing `video`
  // therefore means that it is still loading or that the card has not come near yet. The return
  // has to follow the hooks, whose order must not change between renders.
  if (error) return <span>{t.invalidVideoLink}</span>
  // The minimum height equals the height of the indicator's box, so the card takes up its space
  // before the details arrive and the text below moves less.
  return (
    <div
      ref={element}
      className="my-8 min-h-200 overflow-hidden rounded-12 bg-white whitespace-normal shadow-[0_2px_8px_#0000001a]"
    >
      {!video && (
        <span className="grid h-200 place-items-center">
          <MediumPulseLoadingIndicator />
        </span>
      )}
      {video && (
        <>
          <button
            type="button"
            aria-label={video.title}
            onClick={() => void openVideo(video.videoId)}
            className="relative block w-full"
          >
            <QuorviCachedNetworkImage
              url={`${Environment.videoPictures}/vi/${encodeURIComponent(video.videoId)}/mqdefault.jpg`}
              className="aspect-video w-full"
            />
            <span className="absolute inset-0 m-auto grid size-64 place-items-center rounded-full bg-[#d92d3a]/90 text-white">
              <PlayFillIcon aria-hidden className="size-32" />
            </span>
          </button>
          <div className="p-12">
            <b className="line-clamp-2 text-16/22">{video.title}</b>
            <span className="mt-8 block text-14 text-grey-700">{video.channelTitle}</span>
            <span className="mt-4 flex gap-8 text-12 text-grey-600">
              <span>{formatViews(video.viewCount)}</span>
              <span>{formatVideoAge(video.publishedAt)}</span>
            </span>
          </div>
        </>
      )}
    </div>
  )
}
