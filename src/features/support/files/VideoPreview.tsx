import { PlayFillIcon } from '#/ui/icons'
import { VideoThumbnail } from '#/ui/pictures/thumbnails'

interface VideoPreviewProps {
  readonly source: string | Blob
  readonly alt: string
  /** Size and corners. */
  readonly className: string
}

/** The first frame of a film, under the sign that it can be played. */
export const VideoPreview = ({ source, alt, className }: VideoPreviewProps) => (
  <span className={`relative block ${className}`}>
    <VideoThumbnail source={source} alt={alt} className="size-full rounded-[inherit]" />
    <span
      aria-hidden
      className="absolute inset-0 m-auto grid size-44 max-h-[45%] max-w-[45%] place-items-center rounded-full bg-black/60"
    >
      <PlayFillIcon className="size-[45%] text-white" />
    </span>
  </span>
)
