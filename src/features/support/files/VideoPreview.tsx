import { PlayFillIcon } from '#/ui/icons'
import { VideoThumbnail } from '#/ui/pictures/thumbnails'

interface VideoPreviewProps {
  readonly source: string | Blob
  readonly alt: string
  /** For the size and the corners. */
  readonly className: string
}

/** The first frame of a video, with a play icon. */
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
