import { BackendError } from '#/backend'
import { currentUserId } from '#/backend/session'

/** A vote is paid by whoever confirmed it: nothing is sent in the name of the next person on this phone. */
export function stopUnlessPresent(userId: string | null): asserts userId is string {
  if (userId !== null && userId === currentUserId()) return
  throw new BackendError('AuthSessionMissingException', { status: 401, body: 'Whoever voted is not signed in' })
}
