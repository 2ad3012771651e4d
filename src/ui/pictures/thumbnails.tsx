import { useCallback, useState } from 'react'

import { FailedPicture } from './FailedPicture'

interface ThumbnailProps {
  /** An address, or a file that the person just chose. */
  readonly source: string | Blob
  readonly alt: string
  /** Size and corners, such as `size-52 rounded-8`. */
  readonly className: string
}

const FRAME = 'relative block shrink-0 overflow-hidden bg-grey-100'

export function ImageThumbnail({ source, alt, className }: ThumbnailProps) {
  const [hasFailed, setHasFailed] = useState(false)
  const show = useSource(source)
  return (
    <span className={`${FRAME} ${className}`}>
      {hasFailed ? (
        <FailedPicture alt={alt} />
      ) : (
        <img
          ref={show}
          alt={alt}
          decoding="async"
          className="size-full object-cover"
          onError={() => setHasFailed(true)}
        />
      )}
    </span>
  )
}

/** The first frame of a video, without loading the rest. */
export function VideoThumbnail({ source, alt, className }: ThumbnailProps) {
  const [hasFailed, setHasFailed] = useState(false)
  // Phones draw a frame by themselves only when the address names a moment after the start.
  const show = useSource(source, '#t=0.001')
  return (
    <span className={`${FRAME} ${className}`}>
      {hasFailed ? (
        <FailedPicture alt={alt} />
      ) : (
        <video
          ref={show}
          aria-label={alt}
          preload="metadata"
          muted
          playsInline
          className="pointer-events-none size-full object-cover"
          onError={() => setHasFailed(true)}
        />
      )}
    </span>
  )
}

/** Shows an address or a file in an element; a file's memory is given back when the element goes. */
const useSource = (source: string | Blob, moment = '') =>
  useCallback(
    (element: HTMLImageElement | HTMLVideoElement | null) => {
      if (!element) return
      const address = typeof source === 'string' ? source : URL.createObjectURL(source)
      element.src = address + moment
      return () => URL.revokeObjectURL(address)
    },
    [source, moment],
  )
