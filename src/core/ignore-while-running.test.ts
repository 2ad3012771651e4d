/*
 * Keeps the reject function of the first call, so the test itself decides when that call ends.
 */
import { expect, test, vi } from 'vitest'

import { ignoreWhileRunning } from './ignore-while-running'

test('a second call runs only after the first has ended, also if that failed', async () => {
  const once = ignoreWhileRunning()
  let fail: (error: Error) => void = () => {}
  const first = once(() => new Promise((_, reject) => (fail = reject)))
  const second = vi.fn(async () => true)
  expect(await once(second)).toBe(false)
  expect(second).not.toHaveBeenCalled()
  // The guard resets in `finally`, so a rejection frees it too.
  fail(new Error('no capture'))
  await expect(first).rejects.toThrow('no capture')
  expect(await once(second)).toBe(true)
})
