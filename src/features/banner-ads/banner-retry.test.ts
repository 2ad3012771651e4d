import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { showBannerWithRetry } from './banner-retry'

beforeEach(() => void vi.useFakeTimers({ now: 0 }))
afterEach(() => void vi.useRealTimers())

/** Seconds at which a banner was asked for. */
let asked: number[]
const show = (answer: () => void | (() => void)) => async () => {
  asked.push(Date.now() / 1_000)
  return answer() ?? (() => {})
}
const none = show(() => {
  throw new Error('no fill')
})
beforeEach(() => void (asked = []))

test('a banner that does not come is asked for five times more, ever later, and never after its page was left', async () => {
  showBannerWithRetry(none, () => {})
  await vi.advanceTimersByTimeAsync(600_000)
  expect(asked).toEqual([0, 5, 15, 30, 50, 75])
  const leave = showBannerWithRetry(none, () => {})
  await vi.advanceTimersByTimeAsync(1_000)
  leave()
  await vi.advanceTimersByTimeAsync(600_000)
  expect(asked).toHaveLength(7)
})

test('a banner that comes after its page was left goes at once', async () => {
  const remove = vi.fn()
  showBannerWithRetry(
    show(() => remove),
    () => {},
  )()
  await vi.advanceTimersByTimeAsync(0)
  expect(remove).toHaveBeenCalledOnce()
})
