import { expect, test } from 'vitest'

import { parseDateTime } from '#/core/date-time'

import { withExampleMonths } from './example-months'

test.each([
  ['2026-12-31T10:00:00Z', '12 1 2'],
  ['2026-12-31T20:00:00Z', '1 2 3'],
])('at %s the months are those of Korea', (time, months) => {
  const text = '__MONTH__ __NEXT_MONTH__ __The_Month_After_Next__'
  expect(withExampleMonths(text, parseDateTime(time))).toBe(months)
})
