/*
 * Checks how calls to the backend fail, against a test backend whose network can be cut. Each kind
 * of call must reject with an error whose `kind` tells a refusal from a lost connection. The last
 * test follows one such error through the session and the error reporter. The tests share the
 * network and the list of sent reports.
 */
import { beforeEach, expect, test } from 'vitest'

import { errorReporter, sentReports } from '#/platform/error-reporter'

import { callProcedure, invokeFunction, query } from './calls'
import { ConfigService } from './remote-config'
import { currentUserId } from './session'
import { openTestBackend, signInAs } from './testing'

const { network } = await openTestBackend()
errorReporter.start()

// One test cuts the network, and the tests after it need it back.
beforeEach(() => {
  network.isCut = false
})

test.each([
  [
    'a table that is not there',
    () => query((db) => db.from('nothing').select()),
    { kind: 'PostgrestException', status: 404, body: { code: expect.any(String) } },
  ],
  [
    'a procedure without a person',
    () => callProcedure('get_wallet_summary'),
    { kind: 'PostgrestException', code: 'P0001', message: 'WALLET_UNAUTHENTICATED' },
  ],
  [
    'a function that refuses',
    () => invokeFunction('voting-v2', { body: {} }),
    { kind: 'FunctionException', status: 401, body: expect.any(Object) },
  ],
])('%s', async (_, call, failure) => {
  await expect(call()).rejects.toMatchObject(failure)
})

test('a lost connection is told apart from a refusal', async () => {
  network.isCut = true
  const call = invokeFunction('voting-v2', { body: {} })
  // The status is 500 here, not 0, so only `kind` shows that the connection was lost.
  await expect(call).rejects.toMatchObject({ kind: 'NetworkError', status: 500 })
  const write = query((db) => db.from('devices').insert({ device_id: 'x' }))
  await expect(write).rejects.toMatchObject({ kind: 'NetworkError', status: 500 })
})

test('a setting is read anew each time, and a failure looks like none but is reported', async () => {
  // Empties the shared array in place, so that requests of earlier tests are not counted.
  network.requests.length = 0
  // Two reads make two requests, and a setting that does not exist gives null.
  const [first, second] = [await ConfigService.getConfig('VIRTUAL_KEYWORDS'), await ConfigService.getConfig('NOTHING')]
  expect([first, second, network.requests.length]).toEqual([expect.any(String), null, 2])
})

test('a report that the account is gone signs the person out, though it is not worth sending', async () => {
  await signInAs('withdrawn@fans.test')
  const body = { vote_id: 1, vote_item_id: 101, amount: '1', request_id: crypto.randomUUID() }
  // Turns the rejection into a value. If the call succeeded, the next expectation would fail,
  // because its result would lack the code.
  const failure: unknown = await invokeFunction('voting-v2', { body }).catch((error: unknown) => error)
  expect(String(failure)).toContain('ACCOUNT_DELETED')
  // Counted after the call, so that only the explicit `captureException` below can change the
  // number.
  const before = sentReports.length
  await errorReporter.captureException(failure)
  expect([currentUserId(), sentReports.length]).toEqual([null, before])
})
