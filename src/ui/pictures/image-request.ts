import { Environment } from '#/platform/environment'

import { imageQuality, targetPixelSize, type ImageSizing } from './image-size'
import { resolveImageUrl } from './image-url'
import { pointSize } from './points'

/** The request for an image. Equal sizes give equal URLs, so that the browser finds preloaded images in its cache. */
export interface QuorviImageRequest {
  /** Empty if there is no image. */
  readonly resolvedUrl: string
}

/** Object URLs of the images uploaded since the app started, by public URL. */
const uploadedImages = new Map<string, string>()

/** Makes the app show an uploaded image from memory instead of downloading it. */
export const keepUploadedImage = (url: string, file: Blob) => uploadedImages.set(url, URL.createObjectURL(file))

export function buildImageRequest(url: string, sizing: ImageSizing = {}): QuorviImageRequest {
  if (url.trim() === '') return { resolvedUrl: '' }
  const uploaded = uploadedImages.get(url)
  if (uploaded) return { resolvedUrl: uploaded }
  const cdnUrl = Environment.text('storage.cdn_url')
  const size = targetPixelSize(sizing, devicePixelRatio * pointSize())
  return { resolvedUrl: resolveImageUrl(url, cdnUrl, { quality: imageQuality(url, sizing), ...size }) }
}
