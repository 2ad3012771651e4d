/*
 * Draws a video as a card with picture, title and channel, and a placeholder of similar shape for
 * the time before the data is there. The card has two targets: the title button is stretched over
 * the whole card, and the channel button lies on top of it.
 */
import { getLocaleTextFromJson } from '#/l10n'
import type { VideoInfo } from '#/models/video'
import { openVideo, openVideoChannel } from '#/platform/links/videos'
import { PlayFillIcon } from '#/ui/icons'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

/**
 * Shared with the skeleton, so that both have the same outline. `overflow-hidden` clips the
 * picture to the round corners.
 */
const CARD = 'mx-16 mt-16 overflow-hidden rounded-20 bg-white shadow-card'

/** The card opens the video, the line under its title the channel. */
export function VideoListItem({ video }: { video: VideoInfo }) {
  const { videoId, thumbnailUrl, channelId, channelThumbnail, channelTitle } = video
  // A word joiner after "#" keeps the hashtag on one line.
  const title = getLocaleTextFromJson(video.title).replaceAll('#', '#\u2060')
  // The `after` layer of the title button fills its nearest positioned ancestor, which has to be
  // the article. A `relative` on an element between them would shrink the area that opens the
  // video. The channel button needs its own `relative` to stay above that layer; without it, a tap
  // there would open the video.
  return (
    <article className={`relative ${CARD}`}>
      <div className="relative h-200">
        <QuorviCachedNetworkImage url={thumbnailUrl} className="size-full" />
        <span className="absolute inset-0 m-auto grid size-56 place-items-center rounded-full bg-black/50 text-white">
          <PlayFillIcon aria-hidden className="size-24 translate-x-2" />
        </span>
      </div>
      <div className="px-16 pt-12 pb-8">
        <h3 className="text-16 font-medium">
          <button
            type="button"
            onClick={() => void openVideo(videoId)}
            className="line-clamp-4 text-left wrap-anywhere after:absolute after:inset-0"
          >
            {title}
          </button>
        </h3>
        <button
          type="button"
          onClick={() => void openVideoChannel(channelId)}
          className="relative flex min-h-48 items-center gap-8 text-left font-semibold text-grey-700"
        >
          <img src={channelThumbnail} alt="" className="size-32 rounded-full" />
          <span className="line-clamp-2">{channelTitle}</span>
        </button>
      </div>
    </article>
  )
}

/**
 * The picture and the channel image have the same sizes as in the real card, so the page moves
 * little when the videos arrive.
 */
export const VideoListItemSkeleton = () => (
  <div className={CARD}>
    <ShimmerLoading className="h-200" />
    <div className="flex flex-col gap-8 p-16">
      <ShimmerLoading className="h-16 rounded-4" />
      <ShimmerLoading className="h-16 w-2/3 rounded-4" />
      <div className="mt-8 flex items-center gap-8">
        <ShimmerLoading className="size-32 rounded-full" />
        <ShimmerLoading className="h-16 w-120 rounded-4" />
      </div>
    </div>
  </div>
)
