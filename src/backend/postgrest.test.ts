/*
 * Checks what a caller sees when the backend, a gateway or the network fails, and how a missing
 * setting and a deleted account are handled. One test backend, opened below, serves the whole
 * file; its `network` can be cut and lists the requests sent. Rejections come from that backend,
 * while a gateway's response takes the place of a single `fetch`.
 */
import { beforeEach, expect, test, vi } from 'vitest'

import { invokeFunction } from './functions'
import { rpc, query } from './postgrest'
import { ConfigService } from './remote-config'
import { currentUserId } from './session'
import { openTestBackend, signInAs } from './testing'

const { network } = await openTestBackend()

beforeEach(() => {
  // One test cuts the connection and leaves it cut.
  network.isCut = false
})

test.each([
  [
    'an unknown table',
    () => query((db) => db.from('nothing').select()),
    { kind: 'PostgrestException', status: 404, body: { code: expect.any(String) } },
  ],
  [
    'a database function without a session',
    () => rpc('get_wallet_summary'),
    { kind: 'PostgrestException', code: 'P0001', message: 'WALLET_UNAUTHENTICATED' },
  ],
  [
    'an edge function that rejects',
    () => invokeFunction('voting-v2', { body: {} }),
    { kind: 'FunctionException', status: 401, body: expect.any(Object) },
  ],
  [
    'a gateway that has no route to the backend',
    () => {
      // The client would take an empty 404 for a success. `requireRows` throws while the body is
      // read, the client turns that into status 0, and `runQuery` turns status 0 into a
      // NetworkError.
      vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('', { status: 404 }))
      return query((db) => db.from('devices').insert({ device_id: 'x' }))
    },
    { kind: 'NetworkError' },
  ],
  [
    'a gateway that forbids it',
    () => {
      // This text comes without an error code, so `runQuery` passes on the bare message as `body`.
      vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('Forbidden', { status: 403 }))
      return rpc('get_ad_reward_status')
    },
    { status: 403, body: 'Forbidden' },
  ],
])('a call to %s rejects with its BackendError', async (_, call, failure) => {
  await expect(call()).rejects.toMatchObject(failure)
})

test('a lost connection and a rejection are different errors', async () => {
  network.isCut = true
  const call = invokeFunction('voting-v2', { body: {} })
  await expect(call).rejects.toMatchObject({ kind: 'NetworkError', status: 0 })
  const write = query((db) => db.from('devices').insert({ device_id: 'x' }))
  await expect(write).rejects.toMatchObject({ kind: 'NetworkError', status: 0 })
})

test('a remote setting is fetched at each call, and null if it does not exist', async () => {
  // Emptied so that the 2 below counts just these two calls.
  network.requests.length = 0
  const [first, second] = [await ConfigService.getConfig('VIRTUAL_KEYWORDS'), await ConfigService.getConfig('NOTHING')]
  expect([first, second, network.requests.length]).toEqual([expect.any(String), null, 2])
})

test('a response ACCOUNT_DELETED signs the user out', async () => {
  await signInAs('withdrawn@fans.test')
  const body = { vote_id: 1, vote_item_id: 101, amount: '1', request_id: crypto.randomUUID() }
  await expect(invokeFunction('voting-v2', { body })).rejects.toMatchObject({ status: 403 })
  expect(currentUserId()).toBeNull()
})
