import { Environment } from '#/platform/environment'

import { imageQuality, targetPixelSize, type ImageSizing } from './image-size'
import { resolveImageUrl } from './image-url'
import { pointSize } from './points'

/** A picture ready to be asked for. Equal sizes give equal addresses, so what was loaded ahead is found in the cache. */
export interface QuorviImageRequest {
  /** Empty when there is no picture. */
  readonly resolvedUrl: string
}

/** Object URLs of the images that were uploaded in this run, by their public URL. */
const uploadedImages = new Map<string, string>()

/** Shows an uploaded image from memory from now on, instead of downloading it again. */
export const keepUploadedImage = (url: string, file: Blob) => uploadedImages.set(url, URL.createObjectURL(file))

export function buildImageRequest(url: string, sizing: ImageSizing = {}): QuorviImageRequest {
  if (url.trim() === '') return { resolvedUrl: '' }
  const uploaded = uploadedImages.get(url)
  if (uploaded) return { resolvedUrl: uploaded }
  const cdnUrl = Environment.text('storage.cdn_url')
  const size = targetPixelSize(sizing, devicePixelRatio * pointSize())
  return { resolvedUrl: resolveImageUrl(url, cdnUrl, { quality: imageQuality(url, sizing), ...size }) }
}
