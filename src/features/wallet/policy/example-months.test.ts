/*
 * Checks the month placeholders across the turn of the year.
 */
import { expect, test } from 'vitest'

import { parseDateTime } from '#/core/date-time'

import { withExampleMonths } from './example-months'

// In Korea, 20:00 UTC on 31 December is already 05:00 on 1 January.
test.each([
  ['2026-12-31T10:00:00Z', 'ko', '12 1 2'],
  ['2026-12-31T20:00:00Z', 'ko', '1 2 3'],
  ['2026-12-31T10:00:00Z', 'en', 'December January February'],
])('at %s the months are those of Korea, in %s', (time, locale, months) => {
  const text = '__MONTH__ __NEXT_MONTH__ __The_Month_After_Next__'
  expect(withExampleMonths(text, parseDateTime(time), locale)).toBe(months)
})
