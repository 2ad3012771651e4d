import { Environment } from '#/platform/environment'

import { isForeign, resolveImageAddress } from './image-address'
import { pointSize } from './point-size'

const MAX_MULTIPLIER = 2.5
const MAX_SIDE = 2000
const MAX_AREA = 2_000_000
const LARGE_AREA = 50_000
const ASSUMED_SIDE = 400

/** What a picture needs besides its address. Sides are points of the design, as in `size-40`. */
export interface ImageSizing {
  readonly width?: number | undefined
  readonly height?: number | undefined
  readonly maxQualityOverride?: number | undefined
  readonly maxResolutionMultiplierCap?: number | undefined
}

/** A picture ready to be asked for. Equal sizes give equal addresses, so what was loaded ahead is found in the cache. */
export interface QuorviImageRequest {
  /** Empty when there is no picture. */
  readonly resolvedUrl: string
  /** Someone else's server may not allow captures; ours does. */
  readonly isForeign: boolean
}

export function buildImageRequest(url: string, sizing: ImageSizing = {}): QuorviImageRequest {
  if (url.trim() === '') return { resolvedUrl: '', isForeign: false }
  const cdnUrl = readCdnUrl()
  const size = targetPixelSize(sizing, devicePixelRatio * pointSize())
  const resolvedUrl = resolveImageAddress(url, cdnUrl, { quality: imageQuality(url, sizing), ...size })
  return { resolvedUrl, isForeign: isForeign(resolvedUrl, cdnUrl) }
}

/** The reward dialog's picture, as wide as the page and sharp enough at its plain size. */
export const buildRewardImageRequest = (url: string) =>
  buildImageRequest(url, { width: 1000, maxResolutionMultiplierCap: 1 })

/** The pixels to ask for: a little more than the screen shows, and never more than a cheap phone can hold. */
export function targetPixelSize(sizing: ImageSizing, pixelRatio: number): { width?: number; height?: number } {
  const cap = positive(sizing.maxResolutionMultiplierCap) ?? MAX_MULTIPLIER
  const multiplier = Math.min((positive(pixelRatio) ?? 1) * 1.1, MAX_MULTIPLIER, cap)
  const width = positive(sizing.width)
  const height = positive(sizing.height)
  const pixels = (side: number) => Math.max(1, Math.round(side * multiplier))
  if (width && height) return fitWithinLimits(pixels(width), pixels(height))
  if (width) return { width: Math.min(MAX_SIDE, pixels(width)) }
  if (height) return { height: Math.min(MAX_SIDE, pixels(height)) }
  return {}
}

export function imageQuality(url: string, sizing: ImageSizing): number {
  const isAnimated = /\.gif$/i.test(url.trim().replace(/[?#].*$/s, ''))
  const area = (positive(sizing.width) ?? ASSUMED_SIDE) * (positive(sizing.height) ?? ASSUMED_SIDE)
  return isAnimated || area >= LARGE_AREA ? 80 : (sizing.maxQualityOverride ?? 85)
}

function readCdnUrl(): string {
  const url = Environment.getConfigValue(['storage', 'cdn_url'])
  if (typeof url !== 'string') throw new TypeError('storage.cdn_url is not a text')
  return url
}

function fitWithinLimits(width: number, height: number) {
  const scale = Math.min(1, MAX_SIDE / width, MAX_SIDE / height, Math.sqrt(MAX_AREA / (width * height)))
  if (scale === 1) return { width, height }
  return { width: Math.max(1, Math.floor(width * scale)), height: Math.max(1, Math.floor(height * scale)) }
}

const positive = (value: number | undefined) =>
  value !== undefined && Number.isFinite(value) && value > 0 ? value : undefined
