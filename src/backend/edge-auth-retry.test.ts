/*
 * Plays scripted answers through `runWithEdgeAuthRetry` and compares the outcome, the number of
 * calls and the number of reported failures. Each row brings its own queue of answers, so no state
 * passes from one row to the next.
 */
import { expect, test, vi } from 'vitest'

import { BackendError } from './backend-error'
import { runWithEdgeAuthRetry } from './edge-auth-retry'

const failure = (status: number) => new BackendError('FunctionException', { status, body: null })
const late = new Error('too late')

/** Answers one after the other; errors are thrown. */
const calling = (...answers: unknown[]) =>
  vi.fn(async () => {
    // A call beyond the script gets undefined and still counts, so one repeat too many shows in
    // the number of calls.
    const answer = answers.shift()
    if (answer instanceof Error) throw answer
    return answer
  })

// The last two columns are the runs of the call and the reports to `onRetryFailure`. Only a failed
// repeat is reported, so a failed refresh expects 1 and 0.
test.each([
  ['a call that succeeds runs once', calling('vote'), true, 'vote', 1, 0],
  ['another refusal passes unchanged', calling(failure(403)), true, failure(403), 1, 0],
  ['a renewed session saves the call', calling(failure(401), 'vote'), true, 'vote', 2, 0],
  ['without a new session nothing is sent again', calling(failure(401)), false, { reason: 'refreshFailed' }, 1, 0],
  ['a second refusal ends it', calling(failure(401), failure(401)), true, { reason: 'retryUnauthorized' }, 2, 1],
  ['another failure of the repeat passes unchanged', calling(failure(401), late), true, late, 2, 1],
])('%s', async (_, call, isRefreshed, outcome, calls, reported) => {
  const onRetryFailure = vi.fn()
  const result = await runWithEdgeAuthRetry(call, async () => isRefreshed, onRetryFailure).catch(
    (error: unknown) => error,
  )
  // A plain object names only the `reason` that the thrown exception must carry.
  if (typeof outcome === 'string' || outcome instanceof Error) expect(result).toEqual(outcome)
  else expect(result).toMatchObject(outcome)
  expect([call.mock.calls.length, onRetryFailure.mock.calls.length]).toEqual([calls, reported])
})
