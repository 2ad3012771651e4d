/** Points of the design as a CSS length, for sizes that come as numbers. */
export const points = (value: number | undefined) =>
  value === undefined ? undefined : `calc(var(--spacing) * ${value})`

let known: number | undefined
if (typeof window !== 'undefined') addEventListener('resize', () => (known = undefined))

/** How many CSS pixels one point takes: the theme's `--spacing` as a number. */
export const pointSize = (): number => (known ??= measure())

/** Asking for the window's size lays out the page, so that is done only once for each size. */
function measure(): number {
  const isPhoneHeldSideways = innerWidth >= 500 && innerHeight <= 500
  return isPhoneHeldSideways ? 1 : Math.min(innerWidth, 600) / 393
}
