/** Points of the design as a CSS length, for sizes that come as numbers. */
export const points = (value: number | undefined) =>
  value === undefined ? undefined : `calc(var(--spacing) * ${value})`

/** How many CSS pixels one point takes: the theme's `--spacing` as a number. */
export function pointSize(): number {
  const isPhoneHeldSideways = innerWidth >= 500 && innerHeight <= 500
  return isPhoneHeldSideways ? 1 : Math.min(innerWidth, 600) / 393
}
