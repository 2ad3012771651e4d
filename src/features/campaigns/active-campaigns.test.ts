import { expect, test } from 'vitest'

import { formatDateTime, parseDateTime } from '#/core/date-time'

import { nextPauseAt } from './active-campaigns'

// The 24th of December 2026 is a Thursday in Korea, and begins there at 15:00 UTC the day before.
test.each([
  ['goes on until its end', [1, 2, 3, 4, 5, 6, 7], '2026-12-24T14:59:59Z', '2026-12-30T02:00:00.000Z'],
  ['pauses after today', [4], '2026-12-24T14:59:59Z', '2026-12-24T15:00:00.000Z'],
  ['pauses after today, which has just begun', [4], '2026-12-23T15:00:00Z', '2026-12-24T15:00:00.000Z'],
  ['goes on over the weekend and a Monday', [1, 4, 5, 6, 7], '2026-12-24T03:00:00Z', '2026-12-28T15:00:00.000Z'],
])('an event %s', (_, repeatIsoDows, time, pause) => {
  const eventEndsAt = parseDateTime('2026-12-30T02:00:00Z')
  expect(formatDateTime(nextPauseAt({ repeatIsoDows, eventEndsAt }, parseDateTime(time)))).toBe(pause)
})
