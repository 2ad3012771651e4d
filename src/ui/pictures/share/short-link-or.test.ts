/*
 * Checks both outcomes of `shortLinkOr`: a short link is passed through, and a rejected request
 * yields the long link.
 */
import { expect, test } from 'vitest'

import { shortLinkOr } from './short-link-or'

test('returns the long link if shortening fails', async () => {
  expect(await shortLinkOr('https://long.test/1', async () => 'https://s.test/a')).toBe('https://s.test/a')
  expect(await shortLinkOr('https://long.test/1', () => Promise.reject(new Error('400')))).toBe('https://long.test/1')
})
