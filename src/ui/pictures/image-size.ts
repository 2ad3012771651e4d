const MAX_MULTIPLIER = 2.5
const MAX_SIDE = 2000
const MAX_AREA = 2_000_000
const LARGE_AREA = 50_000
const ASSUMED_SIDE = 400

/** Width and height are in points of the design, as in `size-40`. */
export interface ImageSizing {
  readonly width?: number
  readonly height?: number
  readonly maxQualityOverride?: number
  readonly maxResolutionMultiplierCap?: number
}

/** Returns the size to request in pixels: slightly more than the screen shows, limited for low-end devices. */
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

/** In percent. Lower for large and animated images, whose files would be too big. */
export function imageQuality(url: string, sizing: ImageSizing): number {
  const isAnimated = /\.gif$/i.test(url.trim().replace(/[?#].*$/s, ''))
  const area = (positive(sizing.width) ?? ASSUMED_SIDE) * (positive(sizing.height) ?? ASSUMED_SIDE)
  return isAnimated || area >= LARGE_AREA ? 80 : (sizing.maxQualityOverride ?? 85)
}

function fitWithinLimits(width: number, height: number) {
  const scale = Math.min(1, MAX_SIDE / width, MAX_SIDE / height, Math.sqrt(MAX_AREA / (width * height)))
  if (scale === 1) return { width, height }
  return { width: Math.max(1, Math.floor(width * scale)), height: Math.max(1, Math.floor(height * scale)) }
}

const positive = (value: number | undefined) =>
  value !== undefined && Number.isFinite(value) && value > 0 ? value : undefined
