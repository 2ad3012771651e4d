/*
 * Checks the arithmetic behind the reward preview: how raw amounts are parsed, and what an event
 * adds and shows on its badge.
 */
import { expect, test } from 'vitest'

import { parseCandyAmount } from './products'
import { displayMultiplierTenthsFor, promotionBonusFor } from './reward-preview'

test('parses positive whole numbers and numeric strings, and returns 0 for anything else', () => {
  // 2 ** 53 is no longer a safe integer, so it counts as 0.
  const amounts = ['1000', ' 7 ', 100.0, 12.5, '12.5', '', null, [], -5, '-5', 2 ** 53]
  expect(amounts.map(parseCandyAmount)).toEqual([1000n, 7n, 100n, 0n, 0n, 0n, 0n, 0n, 0n, 0n, 0n])
})

// In the second case 5 * 11 / 10 is cut to 5, which adds nothing, so the minimum of 1 applies. In
// the third, 31 is out of range, and the basis points are not used instead.
test.each([
  [{ multiplierTenths: 15 }, 120n, 60n, 15],
  [{ multiplierTenths: 11 }, 5n, 1n, 11],
  [{ multiplierTenths: 31, extraBonusBps: 5_000 }, 120n, 0n, null],
  [{ extraBonusBps: 5_000 }, 120n, 60n, 15],
  [{ extraBonusBps: 2_500 }, 120n, 30n, null],
  [{ extraBonusBps: 0 }, 120n, 0n, null],
  [{ multiplierTenths: 15 }, 0n, 0n, 15],
])('the event %o adds to %s candies %s, and the badge shows %s', (measure, total, bonus, badge) => {
  const day = { micros: 0, isUtc: true }
  const promotion = {
    multiplierTenths: null,
    extraBonusBps: null,
    startsAt: day,
    endsAt: day,
    pausesAt: day,
    ...measure,
  }
  expect([promotionBonusFor(total, promotion), displayMultiplierTenthsFor(promotion)]).toEqual([bonus, badge])
})
