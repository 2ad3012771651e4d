/*
 * Pins the rounding at the edges of a second and the floor at zero.
 */
import { expect, test } from 'vitest'

import { remainingSeconds } from './remaining-seconds'

test.each([
  [0, 10],
  [999, 10],
  [1_000, 9],
  [9_999, 1],
  [10_000, 0],
  [12_000, 0],
])('after %i ms, a countdown from 10 shows %i', (elapsed, shown) => expect(remainingSeconds(10, elapsed)).toBe(shown))
