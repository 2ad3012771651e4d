/*
 * Drives `invokeFunction` on a fake Android phone where the ordinary `fetch` fails for edge
 * functions, so that the calls go through `CapacitorHttp`. The steps run in order within one
 * session: a renewal after a 401, a refusal by the function, a lost connection and a timeout. Each
 * step queues in `responses` what its next native request should meet.
 */
import { expect, test, vi } from 'vitest'

import { now } from '#/core/date-time'
import { fakePhone } from '#/platform/testing'

import { invokeFunction } from './functions'
import { serverNow } from './server-clock'
import { openTestBackend, signInAs } from './testing'

interface NativeRequest {
  readonly url: string
  readonly method: string
  readonly headers: Record<string, string>
  readonly data?: string
}

const { network } = await openTestBackend()
/**
 * Taken before the test stubs `fetch`; through the stub, the fake native request would be turned
 * away as well.
 */
const reach = globalThis.fetch

/** A native request. The server's clock is three hours ahead. */
const responses: ((send: () => Promise<Response>) => Promise<Response>)[] = []
const date = new Date(Date.now() + 3 * 3_600_000).toUTCString()

test('on a phone, edge functions are called by native requests with the same result', async () => {
  await signInAs('rich@fans.test')
  fakePhone('android', {
    SecureStorage: { internalSetItem: () => {} },
    CapacitorHttp: {
      async request({ url, method, headers, data }: NativeRequest) {
        const send = () => reach(url, { method, headers, body: data })
        // Each queued entry serves one request and decides whether it is sent at all. With an
        // empty queue the request simply passes.
        const response = await (responses.shift() ?? ((pass) => pass()))(send)
        return {
          status: response.status,
          headers: { ...Object.fromEntries(response.headers), date },
          data: await response.json(),
        }
      },
    },
  })
  vi.stubGlobal('fetch', (url: string, init?: RequestInit) =>
    url.includes('/functions/') ? Promise.reject(new TypeError('Failed to fetch')) : reach(url, init),
  )

  // Drops the requests of the sign-in, so that the list below holds only what the call causes.
  network.requests.length = 0
  // This 401 is answered without `send`, which is why the log below shows the renewal and one
  // function request, not two.
  responses.push(async () => Response.json({}, { status: 401 }))
  expect(await invokeFunction('expiring-bonus', { body: {} })).toEqual(expect.any(Object))
  expect(network.requests).toEqual([
    'POST /auth/v1/token?grant_type=refresh_token',
    'POST /functions/v1/expiring-bonus',
  ])
  // An hour has 3,600,000,000 microseconds. The one decimal place tolerates a difference of just
  // under three minutes.
  expect((serverNow().micros - now().micros) / 3_600_000_000).toBeCloseTo(3, 1)

  await expect(invokeFunction('voting-v2', { body: {} })).rejects.toMatchObject({
    kind: 'FunctionException',
    status: 400,
    body: expect.any(Object),
  })
  // The request does reach the backend here, and only its answer is lost.
  responses.push(async (send) => (await send(), Promise.reject(new Error('Software caused connection abort'))))
  await expect(invokeFunction('expiring-bonus', { body: {} })).rejects.toMatchObject({ kind: 'NetworkError' })
  // Never settles, so only the timeout of 10 ms can end the call.
  responses.push(() => new Promise(() => {}))
  await expect(invokeFunction('expiring-bonus', { body: {}, timeout: 10 })).rejects.toMatchObject({
    kind: 'NetworkError',
  })
})
