/*
 * Checks how `retryingFetch` retries, times out, aborts and passes responses on, without a real
 * network. Each test replaces the global `fetch` by a stub, directly or through `network`. Time is
 * faked too, so pauses and timeouts only pass when a test advances the timers. A promise that is
 * going to reject therefore gets its handler or expectation first, or the rejection would count as
 * unhandled.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { retryingFetch } from './retrying-fetch'

const address = 'http://backend.test/rest/v1/vote'

beforeEach(() => {
  vi.useFakeTimers()
  // Removes the random part of the pause, up to 50 ms, so that the start times of the attempts are
  // exact.
  vi.spyOn(Math, 'random').mockReturnValue(0)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/** A network that loses the first requests. */
function network(lost: number, response: () => Response = () => new Response('here')) {
  const attempts: number[] = []
  vi.stubGlobal('fetch', async () => {
    // Recorded before the loss, so that lost attempts count too.
    attempts.push(Date.now())
    if (attempts.length <= lost) throw new TypeError('read "ECONNRESET"')
    return response()
  })
  return attempts
}

/** Returns the outcome, with all timers advanced. */
async function outcome(method: string, url = address, headers: HeadersInit = {}) {
  const response = retryingFetch(url, { method, headers }).then(
    ({ status }) => status,
    (error: Error) => String(error),
  )
  await vi.runAllTimersAsync()
  return response
}

test.each([
  ['GET', address, 2, 3, 200],
  ['get', address, 3, 3, expect.stringContaining('NetworkError: TypeError: read "ECONNRESET"')],
  ['POST', address, 1, 1, expect.stringContaining('NetworkError')],
  ['POST', 'http://backend.test/auth/v1/token?grant_type=id_token', 2, 3, 200],
  ['PATCH', address, 2, 3, 200],
  ['POST', address, 1, 2, 200, { prefer: 'return=minimal,resolution=ignore-duplicates' }],
])('%s %s after %i lost requests: %i attempts, then %s', async (method, url, lost, attempts, end, headers?: object) => {
  const times = network(lost)
  expect(await outcome(method, url, { ...headers })).toEqual(end)
  // The pauses are 200 × 1² = 200 ms and 200 × 2² = 800 ms, so three attempts start at 0, 200 and
  // 1,000 ms. The slice checks their number as well.
  expect(times.map((time) => time - times[0]!)).toEqual([0, 200, 1_000].slice(0, attempts))
})

test('returns any response of the server, errors too', async () => {
  const attempts = network(0, () => new Response('busy', { status: 503 }))
  const response = await retryingFetch(address)
  expect([response.status, await response.text(), attempts.length]).toEqual([503, 'busy', 1])
})

test("a captive portal's page is a NetworkError", async () => {
  const page = () => new Response('<!DOCTYPE html>Room number?', { headers: { 'content-type': 'text/html' } })
  network(0, page)
  expect([await outcome('GET'), await outcome('POST')]).toEqual(Array(2).fill(expect.stringContaining('NetworkError')))
})

test('a write without a response body succeeds', async () => {
  // For a cross-origin 204 Chromium returns an empty body instead of null.
  const response = () =>
    Object.defineProperty(new Response(null, { status: 204 }), 'body', { value: new Blob().stream() })
  // The body makes `retryingFetch` replace `text()`. It has to do so on the same object, because
  // constructing a new `Response` with a body and status 204 throws.
  const attempts = network(0, response)
  expect([(await retryingFetch(address, { method: 'PATCH' })).status, attempts.length]).toEqual([204, 1])
})

test('a response that does not begin in time is a NetworkError', async () => {
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const response = expect(retryingFetch(address, { method: 'POST' })).rejects.toMatchObject({ kind: 'NetworkError' })
  // The full timeout of a request without a `Blob` as its body. A timeout is not retried, so no
  // further time is needed.
  await vi.advanceTimersByTimeAsync(30_000)
  await response
})

test('reading a stalled body rejects', async () => {
  // Sends one chunk and never closes. The first read succeeds, and the second one waits until its
  // own timeout.
  const silent = new ReadableStream({ start: (controller) => controller.enqueue(new TextEncoder().encode('[')) })
  network(0, () => new Response(silent))
  const reading = expect((await retryingFetch(address)).text()).rejects.toThrow('The response stalled')
  await vi.advanceTimersByTimeAsync(30_000)
  await reading
})

test('an aborted request is not retried and rejects', async () => {
  const attempts: unknown[] = []
  vi.stubGlobal('fetch', (_: unknown, { signal }: RequestInit) => {
    attempts.push(signal)
    // Settles only by the signal that `retryingFetch` passes, so the test also shows that the
    // caller's reason is handed on. A GET could be retried, hence the single attempt is due to the
    // abort.
    return new Promise((_, reject) => signal!.addEventListener('abort', () => reject(signal!.reason as Error)))
  })
  const caller = new AbortController()
  const response = expect(retryingFetch(address, { signal: caller.signal })).rejects.toThrow('enough')
  caller.abort(new Error('enough'))
  await response
  expect(attempts).toHaveLength(1)
})

test('returns the bytes unchanged', async () => {
  vi.stubGlobal('fetch', async (input: string, init: RequestInit) => {
    const request = new Request(input, init)
    return new Response(await request.arrayBuffer())
  })
  // Since 31 and 256 have no common factor, all byte values occur, also sequences that are invalid
  // as UTF-8. Decoding the body to text on the way would change them.
  const bytes = Uint8Array.from({ length: 100_000 }, (_, index) => (index * 31) % 256)
  for (const body of [bytes, new Blob([bytes])]) {
    const response = await retryingFetch(address, { method: 'POST', body })
    expect(Buffer.compare(Buffer.from(await response.arrayBuffer()), Buffer.from(bytes))).toBe(0)
  }
})

test('the timeout of an upload grows with the size of the file', async () => {
  vi.stubGlobal('fetch', () => new Promise((resolve) => setTimeout(() => resolve(new Response('stored')), 90_000)))
  const send = (size: number) => {
    const response = retryingFetch(address, { method: 'POST', body: new Blob([new Uint8Array(size)]) }).then(
      ({ status }) => status,
      (error: Error) => error.name,
    )
    return vi.runAllTimersAsync().then(() => response)
  }
  // At 20 bytes per ms, 100 bytes add 5 ms to the 30,000, too little for a response after 90,000
  // ms. 2,000,000 bytes add 100,000 ms, and the limit of 130,000 suffices.
  expect([await send(100), await send(2_000_000)]).toEqual(['NetworkError', 200])
})
