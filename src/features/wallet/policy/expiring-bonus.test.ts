/*
 * Checks how the server's months become sorted expiry dates.
 */
import { expect, test } from 'vitest'

import { formatDateTime, toUtc } from '#/core/date-time'

import { parseExpiringBonus } from './expiring-bonus'

test('bonus candy expires on the 15th in Korea, is sorted by date, and an invalid month is skipped', () => {
  // Out of order on purpose; the entry without an amount must get 0.
  const months = [{ prediction_month: '2027-02', expiring_amount: 12_000 }, null, { prediction_month: '2027-01' }]
  // Midnight in Korea is 15:00 UTC on the day before.
  const expected = [
    ['2027-01-14T15:00:00.000Z', 0],
    ['2027-02-14T15:00:00.000Z', 12_000],
  ]
  for (const response of [months, { data: months }]) {
    const parsed = parseExpiringBonus(response).map(({ expiresAt, amount }) => [
      formatDateTime(toUtc(expiresAt)),
      amount,
    ])
    expect(parsed).toEqual(expected)
  }
})
