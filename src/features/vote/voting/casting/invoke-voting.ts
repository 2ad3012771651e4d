import { BackendError, invokeFunction, isNetworkError } from '#/backend'
import { currentUserId } from '#/backend/session'
import { asJsonObject } from '#/core/json'
import { errorReporter } from '#/platform/error-reporter'

/** In milliseconds, for one attempt. */
const TIMEOUT = 15_000

/** In milliseconds. Without a network an attempt fails faster. A slower failure means that the request may have left. */
const OFFLINE_FAILURE_TIME = 2_000

/** The phone is offline, so the request has not left it. */
export class VoteNotSent extends Error {
  override readonly name = 'VoteNotSent'
}

/** The user who confirmed the vote pays for it, not another one who has signed in since. */
export function assertSignedInAs(userId: string | null): asserts userId is string {
  if (userId !== null && userId === currentUserId()) return
  throw new BackendError('AuthSessionMissingException', { status: 401, body: 'The voter is no longer signed in' })
}

/** The keys that the responses of all voting functions have in common. */
const receiptKeys = ['votePickId', 'addedVoteTotal', 'updatedVoteTotal', 'updatedAt']

/** A faulty gateway may respond with status 200, too. */
function isReceipt(response: unknown): boolean {
  const receipt = asJsonObject(response) ?? {}
  return receiptKeys.some((key) => key in receipt)
}

/** Reports a vote with a rejected session to the developers. */
function reportRecovery(name: string, phase: string, status: number): void {
  const tags = { portal: name.startsWith('pic') ? 'pic' : 'vote', phase, status: String(status) }
  void errorReporter.captureMessage('vote_auth_recovery', 'info', { tags })
}

/** Calls a voting function without retries. Rejects with a `NetworkError` if the response is not the function's. */
export async function invokeVoting(name: string, body: object, userId: string): Promise<unknown> {
  assertSignedInAs(userId)
  // Some phones report "offline" wrongly, so the request is sent all the same. If the network is lost only afterwards, the
  // outcome is unknown.
  const isOffline = navigator.onLine === false
  const sentAt = performance.now()
  let isRefreshed = false
  const onRenewal = (phase: string) => {
    isRefreshed = phase === 'refresh_succeeded'
    reportRecovery(name, phase, 401)
  }
  let response: unknown
  try {
    response = await invokeFunction(name, { body, timeout: TIMEOUT, onRenewal })
  } catch (error) {
    if (isRefreshed) reportRecovery(name, 'retry_failed', error instanceof BackendError ? error.status : 0)
    const isUnsent = isOffline && isNetworkError(error) && performance.now() - sentAt < OFFLINE_FAILURE_TIME
    if (isUnsent) throw new VoteNotSent('There is no network', { cause: error })
    throw error
  }
  if (!isReceipt(response)) throw new BackendError('NetworkError', { status: 0, body: 'The response is not a receipt' })
  return response
}
