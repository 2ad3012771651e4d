import { useMemo, type ReactNode } from 'react'

import { logger } from '#/core/logger'

import { FailedPicture } from './FailedPicture'
import { buildImageRequest, type QuorviImageRequest } from './image-request'
import type { ImageSizing } from './image-size'
import { points } from './points'
import { ShimmerLoading } from './ShimmerLoading'
import { useElementSize } from './use-element-size'
import { usePictureLoad } from './use-picture-load'

const FITS = {
  cover: 'size-full object-cover',
  contain: 'size-full object-contain',
  fitWidth: 'h-auto w-full',
}

interface PictureLook {
  /** For screen readers. Empty if a text beside the image says the same. */
  readonly alt?: string
  readonly fit?: keyof typeof FITS
  readonly maxRetries?: number
  /** `none` for images on the first screen. All others load when they get near the viewport. */
  readonly lazyLoadingStrategy?: 'none' | 'viewport'
  /** Shown while the image loads, and if it fails or is missing. Must fill the image's box. */
  readonly placeholder?: ReactNode
}

interface NetworkImageProps extends ImageSizing, PictureLook {
  /** As stored in the backend: a path on our image CDN, or an absolute URL. */
  readonly url: string
  /** In points. */
  readonly borderRadius?: number
  /** Classes for size and corners if the page decides them, such as `aspect-video w-full rounded-16`. */
  readonly className?: string
  /** The request to send if `className` gives the size. Without it the element must be measured first. */
  readonly request?: QuorviImageRequest
}

/** Use this for all images from the network. It requests them in the size in which they are shown, and retries failures. */
export function QuorviCachedNetworkImage(props: NetworkImageProps) {
  const { width, height, borderRadius, className = '', placeholder } = props
  const { element, request } = useImageRequest(props)

  return (
    <span
      ref={element}
      className={`relative block shrink-0 overflow-hidden ${className}`}
      style={{ width: points(width), height: points(height), borderRadius: points(borderRadius) }}
    >
      {request ? (
        <Picture key={request.resolvedUrl} {...props} request={request} />
      ) : (
        <ImageSkeleton placeholder={placeholder} />
      )}
    </span>
  )
}

function Picture({
  request,
  alt = '',
  fit = 'cover',
  maxRetries = 2,
  lazyLoadingStrategy,
  placeholder,
}: PictureLook & { request: QuorviImageRequest }) {
  const { state, attempt, image, onLoad, onError, startOver } = usePictureLoad(request, maxRetries)
  if (state === 'missing' || state === 'failed') {
    return (
      <FailedPicture alt={alt} isMissing={state === 'missing'} onReturn={state === 'failed' ? startOver : undefined}>
        {placeholder}
      </FailedPicture>
    )
  }
  return (
    <>
      {state === 'loading' && <ImageSkeleton placeholder={placeholder} />}
      <img
        key={attempt.number}
        ref={image}
        // `captureElement` can only copy images that were requested with CORS.
        crossOrigin={attempt.withCors ? 'anonymous' : undefined}
        loading={lazyLoadingStrategy === 'none' ? 'eager' : 'lazy'}
        decoding="async"
        draggable={false}
        src={request.resolvedUrl}
        alt={alt}
        className={`block max-w-none ${FITS[fit]} ${state === 'loading' ? 'min-h-100 opacity-0' : ''}`}
        onLoad={onLoad}
        onError={onError}
      />
    </>
  )
}

const ImageSkeleton = ({ placeholder }: { placeholder: ReactNode }) => (
  <span className="absolute inset-0">{placeholder ?? <ShimmerLoading className="size-full" />}</span>
)

function useImageRequest(props: NetworkImageProps) {
  const { url, width, height, fit = 'cover', request, maxQualityOverride, maxResolutionMultiplierCap } = props
  const isSized = Boolean(request ?? width ?? height)
  const { element, size } = useElementSize(!isSized)
  const requestedWidth = isSized ? width : size?.width
  const requestedHeight = isSized || fit !== 'cover' ? height : size?.height
  const isReady = isSized || size !== undefined

  // Memoised, because the request depends on the screen width: rotating the phone would download every image again.
  const ownRequest = useMemo(() => {
    if (!isReady) return
    try {
      const sizing = { width: requestedWidth, height: requestedHeight, maxQualityOverride, maxResolutionMultiplierCap }
      return buildImageRequest(url, sizing)
    } catch (error) {
      logger.error(`Building the request for an image failed: ${url}`, error)
      return { resolvedUrl: '' }
    }
  }, [isReady, url, requestedWidth, requestedHeight, maxQualityOverride, maxResolutionMultiplierCap])

  return { element, request: request ?? ownRequest }
}
