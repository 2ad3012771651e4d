import { BackendError, invokeFunction, isConnectionLost } from '#/backend'
import { currentUserId } from '#/backend/session'

/** How long one attempt may stay without an answer. */
const PATIENCE = 15_000

/** Without a network an attempt fails at once. One that takes longer has found a way out, whatever the phone says. */
const AT_ONCE = 2_000

/** There is no network, and nothing has left the phone. */
export class VoteNotSent extends Error {
  override readonly name = 'VoteNotSent'
}

/** A vote is paid by whoever confirmed it: nothing is sent in the name of the next person on this phone. */
export function stopUnlessPresent(userId: string | null): asserts userId is string {
  if (userId !== null && userId === currentUserId()) return
  throw new BackendError('AuthSessionMissingException', { status: 401, body: 'Whoever voted is not signed in' })
}

/** Calls an edge function that counts votes, once. */
export async function callVoting(name: string, body: object, userId: string): Promise<unknown> {
  stopUnlessPresent(userId)
  // Some phones are wrong about it, so the vote is tried all the same. A network that goes later may take it along.
  const isOffline = navigator.onLine === false
  const sentAt = performance.now()
  try {
    return await invokeFunction(name, { body, timeout: PATIENCE })
  } catch (error) {
    const isUnsent = isOffline && isConnectionLost(error) && performance.now() - sentAt < AT_ONCE
    if (isUnsent) throw new VoteNotSent('There is no network', { cause: error })
    throw error
  }
}
