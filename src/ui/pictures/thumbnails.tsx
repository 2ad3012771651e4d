import { useCallback, useState } from 'react'

import { FailedPicture } from './FailedPicture'

interface ThumbnailProps {
  /** A URL, or a file that the user has just selected. */
  readonly source: string | Blob
  readonly alt: string
  /** Classes for size and corners, such as `size-52 rounded-8`. */
  readonly className: string
}

const FRAME = 'relative block shrink-0 overflow-hidden bg-grey-100'

export function ImageThumbnail({ source, alt, className }: ThumbnailProps) {
  const [hasFailed, setHasFailed] = useState(false)
  const setSource = useSource(source)
  return (
    <span className={`${FRAME} ${className}`}>
      {hasFailed ? (
        <FailedPicture alt={alt} />
      ) : (
        <img
          ref={setSource}
          alt={alt}
          decoding="async"
          className="size-full object-cover"
          onError={() => setHasFailed(true)}
        />
      )}
    </span>
  )
}

/** Shows the first frame of a video without loading all of it. */
export function VideoThumbnail({ source, alt, className }: ThumbnailProps) {
  const [hasFailed, setHasFailed] = useState(false)
  // Phones show a frame before playback only if the URL has a start time above 0.
  const setSource = useSource(source, '#t=0.001')
  return (
    <span className={`${FRAME} ${className}`}>
      {hasFailed ? (
        <FailedPicture alt={alt} />
      ) : (
        <video
          ref={setSource}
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

/** Returns a ref that sets the `src` of its element. Releases the memory of a file when the element is unmounted. */
const useSource = (source: string | Blob, startTime = '') =>
  useCallback(
    (element: HTMLImageElement | HTMLVideoElement | null) => {
      if (!element) return
      const url = typeof source === 'string' ? source : URL.createObjectURL(source)
      element.src = url + startTime
      return () => URL.revokeObjectURL(url)
    },
    [source, startTime],
  )
