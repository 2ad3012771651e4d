/*
 * Checks when `retryingFetch` repeats a request, what it makes of a lost connection and how it
 * passes bodies on. Each test stubs the global `fetch`, and fake timers let pauses and 30-second
 * limits elapse at once. Since pauses end only when the fake clock moves, a test starts the
 * request, advances the time and then awaits the answer.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { retryingFetch } from './retry-http'

const address = 'http://backend.test/rest/v1/vote'
/**
 * Without the random part the pauses are exactly 200 * 1 and 200 * 4 ms, so three attempts start
 * at 0, 200 and 1,000.
 */
const send = retryingFetch({ random: () => 0 })

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/** A network that loses the first requests and then answers. */
function network(lost: number, answer: () => Response = () => new Response('here')) {
  const attempts: number[] = []
  vi.stubGlobal('fetch', async () => {
    // Recorded before the loss is decided, so lost attempts count too. `Date.now()` follows the
    // fake clock.
    attempts.push(Date.now())
    if (attempts.length <= lost) throw new TypeError('read "ECONNRESET"')
    return answer()
  })
  return attempts
}

// The lower-case `get` shows that the method's case does not matter. A write is sent once, because
// a lost answer does not tell whether it took effect.
test.each([
  ['GET', 2, 3, 200],
  ['get', 3, 3, 500],
  ['POST', 1, 1, 500],
  ['PATCH', 1, 1, 500],
])('%s after %i lost requests: %i attempts, status %i', async (method, lost, attempts, status) => {
  const times = network(lost)
  const answer = send(address, { method })
  await vi.runAllTimersAsync()
  expect([times.length, (await answer).status]).toEqual([attempts, status])
  if (attempts === 3) expect(times.map((time) => time - times[0]!)).toEqual([0, 200, 1_000])
})

test('a lost connection reads as an answer of the server', async () => {
  network(3)
  const answer = send(address)
  await vi.runAllTimersAsync()
  const { statusText, headers } = await answer
  expect([statusText, headers.get('x-error-type')]).toEqual(['Network Error', 'NetworkError'])
  expect(await (await answer).json()).toEqual({ error: expect.stringContaining('read "ECONNRESET"') })
})

test('what the server answers is passed on, whatever it is', async () => {
  // Only a thrown error leads to another attempt, so even a 503 to a GET is returned after one.
  const attempts = network(0, () => new Response('busy', { status: 503 }))
  const answer = await send(address)
  expect([answer.status, await answer.text(), attempts.length]).toEqual([503, 'busy', 1])
})

test('a write that answers nothing has succeeded', async () => {
  // From another origin Chromium gives such an answer an empty body.
  const answer = () =>
    Object.defineProperty(new Response(null, { status: 204 }), 'body', { value: new Blob().stream() })
  // `new Response` throws for a 204 with a body. `watchBody` must return this answer untouched, or
  // the error would count as a lost connection and end in status 500.
  const attempts = network(0, answer)
  expect([(await send(address, { method: 'PATCH' })).status, attempts.length]).toEqual([204, 1])
})

test('an answer that does not begin in time counts as lost', async () => {
  // This `fetch` ignores its signal, so the time limit alone must settle the request.
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const answer = send(address, { method: 'POST' })
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await (await answer).json()).toEqual({ error: 'Request timed out after 30 seconds' })
})

test('a body that falls silent fails whoever reads it', async () => {
  // Sends one byte and never closes, so the limit runs out while waiting for the second piece.
  const silent = new ReadableStream({ start: (controller) => controller.enqueue(new TextEncoder().encode('[')) })
  network(0, () => new Response(silent))
  // The expectation is attached before the time advances; otherwise the rejection would at first
  // be unhandled.
  const reading = expect((await send(address)).text()).rejects.toThrow(
    'Response body timed out after 30s of inactivity',
  )
  await vi.advanceTimersByTimeAsync(30_000)
  await reading
})

test('a request that its caller ends is neither repeated nor answered', async () => {
  const attempts: unknown[] = []
  vi.stubGlobal('fetch', (_: unknown, { signal }: RequestInit) => {
    attempts.push(signal)
    // Rejects with the reason that `sendOnce` relays from the caller's signal. A GET could be
    // repeated, so the single attempt is due to the abort.
    return new Promise((_, reject) => signal!.addEventListener('abort', () => reject(signal!.reason as Error)))
  })
  const caller = new AbortController()
  const answer = expect(send(address, { signal: caller.signal })).rejects.toThrow('enough')
  caller.abort(new Error('enough'))
  await answer
  expect(attempts).toHaveLength(1)
})

test('bytes arrive as they were sent', async () => {
  vi.stubGlobal('fetch', async (input: string, init: RequestInit) => {
    const request = new Request(input, init)
    return new Response(await request.arrayBuffer())
  })
  // Runs through all 256 byte values, since 31 is odd. Many of these sequences are invalid UTF-8
  // and would not survive being decoded as text.
  const bytes = Uint8Array.from({ length: 100_000 }, (_, index) => (index * 31) % 256)
  for (const body of [bytes, new Blob([bytes])]) {
    const answer = await send(address, { method: 'POST', body })
    expect(Buffer.compare(Buffer.from(await answer.arrayBuffer()), Buffer.from(bytes))).toBe(0)
  }
})
