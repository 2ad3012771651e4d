import { BackendError } from './backend-error'

export type EdgeAuthRecoveryFailureReason = 'refreshFailed' | 'retryUnauthorized'

/** The backend no longer takes the session for valid, and it could not be renewed: the person has to sign in again. */
export class EdgeAuthRecoveryException extends Error {
  override readonly name = 'EdgeAuthRecoveryException'

  constructor(
    readonly reason: EdgeAuthRecoveryFailureReason,
    cause?: unknown,
  ) {
    super(`EdgeAuthRecoveryException(${reason})`, { cause })
  }

  override toString() {
    return this.message
  }
}

const isUnauthorized = (error: unknown) =>
  error instanceof BackendError && error.kind === 'FunctionException' && error.status === 401

/** Runs a call of an edge function; when the session is refused, once more after `refresh` has answered true. */
export async function runWithEdgeAuthRetry<Answer>(
  call: () => Promise<Answer>,
  refresh: () => Promise<boolean>,
  onRetryFailure?: (error: unknown) => void,
): Promise<Answer> {
  try {
    return await call()
  } catch (error) {
    if (!isUnauthorized(error)) throw error
  }

  let isFresh: boolean
  try {
    isFresh = await refresh()
  } catch (error) {
    throw new EdgeAuthRecoveryException('refreshFailed', error)
  }
  if (!isFresh) throw new EdgeAuthRecoveryException('refreshFailed')

  try {
    return await call()
  } catch (error) {
    onRetryFailure?.(error)
    throw isUnauthorized(error) ? new EdgeAuthRecoveryException('retryUnauthorized', error) : error
  }
}
