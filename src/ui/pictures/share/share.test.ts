/*
 * Covers two guards around sharing: a lock against overlapping runs, and the fallback to the long
 * link.
 */
import { expect, it, vi } from 'vitest'

import { oneAtATime } from '#/core/one-at-a-time'

import { shortLinkOr } from './short-link-or'

it('ignores a second tap until the first share has ended, even when that one fails', async () => {
  const once = oneAtATime()
  let fail: (error: Error) => void = () => {}
  // Stays pending until `fail` is called, which keeps the lock taken during the second call.
  const first = once(() => new Promise((_, reject) => (fail = reject)))
  const second = vi.fn(async () => true)
  expect(await once(second)).toBe(false)
  expect(second).not.toHaveBeenCalled()
  fail(new Error('no capture'))
  await expect(first).rejects.toThrow('no capture')
  // The rejection has released the lock, so the same function now runs.
  expect(await once(second)).toBe(true)
})

it('shares the long link when no short one can be made', async () => {
  expect(await shortLinkOr('https://long.test/1', async () => 'https://s.test/a')).toBe('https://s.test/a')
  expect(await shortLinkOr('https://long.test/1', () => Promise.reject(new Error('400')))).toBe('https://long.test/1')
})
