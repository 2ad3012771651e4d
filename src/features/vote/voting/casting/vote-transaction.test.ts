/*
 * Checks which errors `submitVote` retries, how long it waits and when it gives up. The helper
 * `submit` feeds it a list of failures through a fake `invoke` and records the delays without
 * really waiting, so each expectation is a pair of outcome and delays.
 */
import { expect, test } from 'vitest'

import { BackendError } from '#/backend/backend-error'

import { submitVote } from './vote-transaction'

const request = { voteId: 1, voteItemId: 105, amount: 12n, requestId: 'f3b1c1de-6d2a-4d0a-8a51-0f6a2f0d5b11' }
const failure = (status: number, body: unknown = null) => new BackendError('FunctionException', { status, body })

const conflictBody = { domain_code: 'TX_CONFLICT_RETRYABLE', retryable: true }
const conflict = failure(409, conflictBody)
const busy = failure(503)
const lost = new BackendError('NetworkError', { status: 0, body: null })

/** Fails with each error in turn, then succeeds. Returns the outcome and the delays between the attempts. */
async function submit(...failures: readonly Error[]) {
  const bodies: unknown[] = []
  const delays: number[] = []
  const response = await submitVote(request, {
    invoke: async (body) => {
      // `push` returns the new length, so the first attempt takes failures[0]. Past the end of the
      // list there is no error and the attempt succeeds.
      const error = failures[bodies.push(body) - 1]
      if (error) throw error
      return 'counted'
    },
    wait: async (milliseconds) => void delays.push(milliseconds),
    // Fixed at the highest value below the bound, so the delays are the same in every run.
    random: (below) => below - 1,
  }).catch((error: unknown) => error)
  // Every attempt must carry the same request id, and the bigint 12n as the string '12'.
  for (const body of bodies) {
    expect(body).toEqual({ vote_id: 1, vote_item_id: 105, amount: '12', request_id: request.requestId })
  }
  return [response, delays]
}

test('retries conflicts and lost responses with the same request id, up to a limit', async () => {
  expect(await submit()).toEqual(['counted', []])
  expect(await submit(conflict, failure(500, JSON.stringify(conflictBody)), conflict)).toEqual([
    'counted',
    [250, 500, 1_000],
  ])
  // The fourth conflict comes after three retries and is handed back.
  expect(await submit(conflict, conflict, conflict, conflict)).toEqual([conflict, [250, 500, 1_000]])
  expect(await submit(lost, busy)).toEqual(['counted', [300, 900]])
  // Both kinds have their own limit.
  expect(await submit(conflict, busy, conflict, lost, busy)).toEqual([busy, [250, 300, 500, 900]])
})

test('rejects at once with all other errors', async () => {
  const failures = [
    failure(401),
    failure(429, conflictBody),
    failure(409, { ...conflictBody, retryable: 'true' }),
    new TypeError('a fault of our own'),
  ]
  // An empty list of delays proves that there was no second attempt.
  for (const error of failures) expect(await submit(error)).toEqual([error, []])
})
