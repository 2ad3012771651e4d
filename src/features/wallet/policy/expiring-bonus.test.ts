import { expect, test } from 'vitest'

import { formatDateTime, toUtc } from '#/core/date-time'

import { readExpiringBonus } from './expiring-bonus'

test('bonus candy expires on the 15th in Korea, the nearest first, and an odd month hides no other', () => {
  const months = [{ prediction_month: '2027-02', expiring_amount: 12_000 }, null, { prediction_month: '2027-01' }]
  const expected = [
    ['2027-01-14T15:00:00.000Z', 0],
    ['2027-02-14T15:00:00.000Z', 12_000],
  ]
  for (const answer of [months, { data: months }]) {
    const read = readExpiringBonus(answer).map(({ expiresAt, amount }) => [formatDateTime(toUtc(expiresAt)), amount])
    expect(read).toEqual(expected)
  }
})
