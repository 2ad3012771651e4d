/** Returns points of the design as a CSS length. */
export const points = (value: number | undefined) =>
  value === undefined ? undefined : `calc(var(--spacing) * ${value})`

interface WindowSize {
  readonly width: number
  readonly height: number
}

let cached: WindowSize | undefined
if (typeof window !== 'undefined') addEventListener('resize', () => (cached = undefined))

/** Cached until the next resize, because reading the size makes the browser recalculate the layout. */
export const windowSize = (): WindowSize => (cached ??= { width: innerWidth, height: innerHeight })

/** Returns the CSS pixels in one point of the design. Must match `--spacing` in `theme.css`. */
export function pointSize(): number {
  const { width, height } = windowSize()
  const isPhoneInLandscape = width >= 500 && height <= 500
  return isPhoneInLandscape ? 1 : Math.min(width, 600) / 393
}
