import { BackendError, invokeFunction, isConnectionLost } from '#/backend'
import { currentUserId } from '#/backend/session'

/** How long one attempt may stay without an answer. */
const PATIENCE = 15_000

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
  try {
    return await invokeFunction(name, { body, timeout: PATIENCE })
  } catch (error) {
    if (isOffline && isConnectionLost(error)) throw new VoteNotSent('There is no network', { cause: error })
    throw error
  }
}
