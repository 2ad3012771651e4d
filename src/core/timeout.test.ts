/*
 * Checks that the time limit rejects the caller and also aborts the work.
 */
import { expect, test } from 'vitest'

import { withTimeout } from './timeout'

test('aborts the work after the timeout', async () => {
  let ended: unknown
  const hang = (signal: AbortSignal) =>
    new Promise<never>((_, reject) =>
      signal.addEventListener('abort', () => {
        ended = signal.reason
        reject(new Error('aborted'))
      }),
    )
  // The work rejects with "aborted" too, but the limit has rejected before the abort, so its error
  // wins the race.
  await expect(withTimeout(1, hang, 'too late')).rejects.toThrow('too late')
  expect(String(ended)).toContain('too late')
})
