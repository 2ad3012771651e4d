import { expect, test, vi } from 'vitest'

import { ignoreWhileRunning } from './ignore-while-running'

test('a second tap counts only when what the first began has ended, even with a failure', async () => {
  const once = ignoreWhileRunning()
  let fail: (error: Error) => void = () => {}
  const first = once(() => new Promise((_, reject) => (fail = reject)))
  const second = vi.fn(async () => true)
  expect(await once(second)).toBe(false)
  expect(second).not.toHaveBeenCalled()
  fail(new Error('no capture'))
  await expect(first).rejects.toThrow('no capture')
  expect(await once(second)).toBe(true)
})
