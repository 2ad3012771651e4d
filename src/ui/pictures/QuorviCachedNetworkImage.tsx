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
  /** What the picture shows, for people who do not see it; empty where a text beside it says the same. */
  readonly alt?: string
  readonly fit?: keyof typeof FITS
  readonly maxRetries?: number
  /** `none` for what the first screen shows; everything else waits until it is near the screen. */
  readonly lazyLoadingStrategy?: 'none' | 'viewport'
  /** Shown while there is no picture, also for good; it fills the picture's box. */
  readonly placeholder?: ReactNode
}

interface NetworkImageProps extends ImageSizing, PictureLook {
  /** As the backend gives it: a path in our picture service or a whole address. */
  readonly url: string
  /** In points. */
  readonly borderRadius?: number
  /** Size and corners where the page decides them, such as `aspect-video w-full rounded-16`. */
  readonly className?: string
  /** The size to ask for where `className` decides the one shown: then nothing has to be measured first. */
  readonly request?: QuorviImageRequest
}

/** Every picture from the network: asked for in the size in which it is shown, and never a hole in the page. */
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
        <Waiting placeholder={placeholder} />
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
      {state === 'loading' && <Waiting placeholder={placeholder} />}
      <img
        key={attempt.number}
        ref={image}
        // Captures of a page can only read pictures that were asked for in this way.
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

const Waiting = ({ placeholder }: { placeholder: ReactNode }) => (
  <span className="absolute inset-0">{placeholder ?? <ShimmerLoading className="size-full" />}</span>
)

function useImageRequest(props: NetworkImageProps) {
  const { url, width, height, fit = 'cover', request, maxQualityOverride, maxResolutionMultiplierCap } = props
  const isSized = Boolean(request ?? width ?? height)
  const { element, size } = useElementSize(!isSized)
  const askedWidth = isSized ? width : size?.width
  const askedHeight = isSized || fit !== 'cover' ? height : size?.height
  const isReady = isSized || size !== undefined

  // Made once for a size: turning the phone does not fetch every picture again.
  const ownRequest = useMemo(() => {
    if (!isReady) return
    try {
      const sizing = { width: askedWidth, height: askedHeight, maxQualityOverride, maxResolutionMultiplierCap }
      return buildImageRequest(url, sizing)
    } catch (error) {
      logger.error(`The address of a picture cannot be used: ${url}`, error)
      return { resolvedUrl: '' }
    }
  }, [isReady, url, askedWidth, askedHeight, maxQualityOverride, maxResolutionMultiplierCap])

  return { element, request: request ?? ownRequest }
}
