/*
 * Checks how the time left is split into padded digits and where the colour changes, mostly at and
 * just below each limit.
 */
import { expect, it } from 'vitest'

import { countDown } from './count-down'

const seconds = (days: number, hours: number, minutes: number, rest: number) =>
  (((days * 24 + hours) * 60 + minutes) * 60 + rest) * 1_000_000

// One day and one hour is exactly 25 hours, the lowest time with the first colour. One microsecond
// under a minute already shows 59 seconds in grey, because fractions are cut off and not rounded.
it.each([
  [seconds(3, 4, 5, 6), '03 04 05 06 secondary'],
  [seconds(123, 0, 0, 0), '123 00 00 00 secondary'],
  [seconds(1, 1, 0, 0), '01 01 00 00 secondary'],
  [seconds(1, 0, 59, 59), '01 00 59 59 sub'],
  [seconds(0, 2, 0, 0), '00 02 00 00 sub'],
  [seconds(0, 1, 59, 59), '00 01 59 59 point'],
  [seconds(0, 0, 1, 0), '00 00 01 00 point'],
  [seconds(0, 0, 1, 0) - 1, '00 00 00 59 grey-300'],
  [-5, '00 00 00 00 grey-300'],
])('%i microseconds left: shows %s', (micros, shown) => {
  const { days, hours, minutes, seconds: rest, color } = countDown(micros)
  expect([days, hours, minutes, rest, color.replace('bg-', '')].join(' ')).toBe(shown)
})
