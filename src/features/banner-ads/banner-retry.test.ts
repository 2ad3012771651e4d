/*
 * Runs `showBannerWithRetry` on fake timers that start at 0 and records the time of each request,
 * to check the back-off and the clean-up.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { showBannerWithRetry } from './banner-retry'

beforeEach(() => void vi.useFakeTimers({ now: 0 }))
afterEach(() => void vi.useRealTimers())

/** The times of the requests in seconds. */
let requestTimes: number[]
const show = (respond: () => void | (() => void)) => async () => {
  requestTimes.push(Date.now() / 1_000)
  return respond() ?? (() => {})
}
const showWithoutFill = show(() => {
  throw new Error('no fill')
})
beforeEach(() => void (requestTimes = []))

test('a banner that fails to load is requested five more times with back-off, and not after its page is closed', async () => {
  showBannerWithRetry(showWithoutFill, () => {})
  await vi.advanceTimersByTimeAsync(600_000)
  // The waits are 5, 10, 15, 20 and 25 seconds, so the retries come at 5, 15, 30, 50 and 75.
  expect(requestTimes).toEqual([0, 5, 15, 30, 50, 75])
  const leave = showBannerWithRetry(showWithoutFill, () => {})
  await vi.advanceTimersByTimeAsync(1_000)
  leave()
  await vi.advanceTimersByTimeAsync(600_000)
  // Six requests for the first banner and one for the second, whose retry was due after five
  // seconds but was cancelled after one.
  expect(requestTimes).toHaveLength(7)
})

test('a banner that loads after its page is closed is removed at once', async () => {
  const remove = vi.fn()
  showBannerWithRetry(
    show(() => remove),
    () => {},
  )()
  await vi.advanceTimersByTimeAsync(0)
  expect(remove).toHaveBeenCalledOnce()
})
