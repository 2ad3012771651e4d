/** How many CSS pixels one point of the 393-point design takes: the theme's `--spacing` as a number. */
export function pointSize(): number {
  const isPhoneHeldSideways = innerWidth >= 500 && innerHeight <= 500
  return isPhoneHeldSideways ? 1 : Math.min(innerWidth, 600) / 393
}
