import { Environment } from '#/platform/environment'

import { isForeign, resolveImageAddress } from './image-address'
import { imageQuality, targetPixelSize, type ImageSizing } from './image-size'
import { pointSize } from './points'

/** A picture ready to be asked for. Equal sizes give equal addresses, so what was loaded ahead is found in the cache. */
export interface QuorviImageRequest {
  /** Empty when there is no picture. */
  readonly resolvedUrl: string
  /** Someone else's server may not allow captures; ours does. */
  readonly isForeign: boolean
}

export function buildImageRequest(url: string, sizing: ImageSizing = {}): QuorviImageRequest {
  if (url.trim() === '') return { resolvedUrl: '', isForeign: false }
  const cdnUrl = Environment.text('storage.cdn_url')
  const size = targetPixelSize(sizing, devicePixelRatio * pointSize())
  const resolvedUrl = resolveImageAddress(url, cdnUrl, { quality: imageQuality(url, sizing), ...size })
  return { resolvedUrl, isForeign: isForeign(resolvedUrl, cdnUrl) }
}
