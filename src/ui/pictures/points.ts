/** Points of the design as a CSS length, for sizes that come as numbers. */
export const points = (value: number | undefined) =>
  value === undefined ? undefined : `calc(var(--spacing) * ${value})`

interface WindowSize {
  readonly width: number
  readonly height: number
}

let known: WindowSize | undefined
if (typeof window !== 'undefined') addEventListener('resize', () => (known = undefined))

/** Asking the browser for it lays out the page, so that is done only once for each size. */
export const windowSize = (): WindowSize => (known ??= { width: innerWidth, height: innerHeight })

/** How many CSS pixels one point takes: the theme's `--spacing` as a number. */
export function pointSize(): number {
  const { width, height } = windowSize()
  const isPhoneHeldSideways = width >= 500 && height <= 500
  return isPhoneHeldSideways ? 1 : Math.min(width, 600) / 393
}
