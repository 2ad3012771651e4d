import { Environment } from '#/platform/environment'

import { imageQuality, targetPixelSize, type ImageSizing } from './image-size'
import { resolveImageUrl } from './image-url'
import { pointSize } from './points'

/** A picture ready to be asked for. Equal sizes give equal addresses, so what was loaded ahead is found in the cache. */
export interface QuorviImageRequest {
  /** Empty when there is no picture. */
  readonly resolvedUrl: string
}

export function buildImageRequest(url: string, sizing: ImageSizing = {}): QuorviImageRequest {
  if (url.trim() === '') return { resolvedUrl: '' }
  const cdnUrl = Environment.text('storage.cdn_url')
  const size = targetPixelSize(sizing, devicePixelRatio * pointSize())
  return { resolvedUrl: resolveImageUrl(url, cdnUrl, { quality: imageQuality(url, sizing), ...size }) }
}
