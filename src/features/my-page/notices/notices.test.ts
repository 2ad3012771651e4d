/*
 * Checks the day shown for a notice: Seoul is nine hours ahead, so 23:30 UTC becomes 08:30 on the
 * next day.
 */
import { expect, test, vi } from 'vitest'

import { dayOf, Notice } from './notices'

test('shows the date of a notice in the time zone of the phone', () => {
  vi.stubEnv('TZ', 'Asia/Seoul')
  expect(dayOf(Notice.fromJson({ id: 1, created_at: '2026-12-23T23:30:00+00:00' }))).toBe('2026-12-24')
  expect(dayOf(Notice.fromJson({ id: 1 }))).toBe('')
})
