import { BackendError, invokeFunction, isNetworkError } from '#/backend'
import { currentUserId } from '#/backend/session'
import { errorReporter } from '#/platform/error-reporter'

/** How long one attempt may stay without an answer. */
const TIMEOUT = 15_000

/** Without a network an attempt fails at once. One that takes longer has found a way out, whatever the phone says. */
const AT_ONCE = 2_000

/** There is no network, and nothing has left the phone. */
export class VoteNotSent extends Error {
  override readonly name = 'VoteNotSent'
}

/** A vote is paid by whoever confirmed it: nothing is sent in the name of the next person on this phone. */
export function assertSignedInAs(userId: string | null): asserts userId is string {
  if (userId !== null && userId === currentUserId()) return
  throw new BackendError('AuthSessionMissingException', { status: 401, body: 'Whoever voted is not signed in' })
}

/** Tells the developers how a vote fares whose session the server no longer took. */
function reportRecovery(name: string, phase: string, status: number): void {
  const tags = { portal: name.startsWith('pic') ? 'pic' : 'vote', phase, status: String(status) }
  void errorReporter.captureMessage('vote_auth_recovery', 'info', { tags })
}

/** Calls an edge function that counts votes, once. */
export async function invokeVoting(name: string, body: object, userId: string): Promise<unknown> {
  assertSignedInAs(userId)
  // Some phones are wrong about it, so the vote is tried all the same. A network that goes later may take it along.
  const isOffline = navigator.onLine === false
  const sentAt = performance.now()
  let isRenewed = false
  const onRenewal = (phase: string) => {
    isRenewed = phase === 'refresh_succeeded'
    reportRecovery(name, phase, 401)
  }
  try {
    return await invokeFunction(name, { body, timeout: TIMEOUT, onRenewal })
  } catch (error) {
    if (isRenewed) reportRecovery(name, 'retry_failed', error instanceof BackendError ? error.status : 0)
    const isUnsent = isOffline && isNetworkError(error) && performance.now() - sentAt < AT_ONCE
    if (isUnsent) throw new VoteNotSent('There is no network', { cause: error })
    throw error
  }
}
