import { BackendError, isOutcomeUnknown } from '#/backend'
import { asJsonObject } from '#/core/json'
import { pause } from '#/core/pause'
import { VoteTransactionRequest } from '#/models/vote-transaction'

/** In milliseconds. */
const conflictDelays = [250, 500, 1_000] as const
const transientDelays = [300, 900] as const

export type Sleep = (milliseconds: number) => Promise<void>

interface SubmitOptions {
  /** Calls the edge function "voting-v2" once. */
  readonly invoke: (body: Record<string, unknown>) => Promise<unknown>
  readonly wait?: Sleep
  /** Returns an integer from 0 to `below` - 1. */
  readonly random?: (below: number) => number
}

/** A conflict of two database transactions. Nothing was charged, and a retry can succeed. */
export function isRetryableVoteConflict({ status, body }: BackendError): boolean {
  const details = status === 429 ? undefined : asJsonObject(body)
  return details?.domain_code === 'TX_CONFLICT_RETRYABLE' && details.retryable === true
}

/** The server is too busy and asks for a later retry. */
export const isBusyServer = ({ status, body }: BackendError): boolean =>
  status === 429 && asJsonObject(body)?.retryable === true

/** Whether the server may have counted the vote before the response was lost. */
export const isVoteOutcomeUnknown = (error: unknown): boolean =>
  isOutcomeUnknown(error) && !isRetryableVoteConflict(error as BackendError)

/**
 * Sends a vote and resolves to the response. Retries conflicts and lost responses. Idempotent: every attempt has the same
 * request id. Rejects with all other errors.
 */
export async function submitVote(
  request: VoteTransactionRequest,
  { invoke, wait = pause, random = (below) => Math.floor(Math.random() * below) }: SubmitOptions,
): Promise<unknown> {
  const body = VoteTransactionRequest.toJson(request)
  let conflicts = 0
  let failures = 0
  for (;;) {
    try {
      return await invoke(body)
    } catch (error) {
      const isConflict = error instanceof BackendError && isRetryableVoteConflict(error)
      if (!isConflict && !isVoteOutcomeUnknown(error)) throw error
      const limit = isConflict ? conflictDelays[conflicts++] : transientDelays[failures++]
      if (limit === undefined) throw error
      // A random delay keeps the conflicting requests from meeting again.
      await wait(isConflict ? random(limit + 1) : limit)
    }
  }
}
