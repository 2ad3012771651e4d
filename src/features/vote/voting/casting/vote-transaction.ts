import { BackendError, isOutcomeUnknown } from '#/backend'
import { asJsonObject } from '#/core/json'
import { pause } from '#/core/pause'
import { VoteTransactionRequest } from '#/models/vote-transaction'

const conflictWaits = [250, 500, 1_000] as const
const transientWaits = [300, 900] as const

export type Sleep = (milliseconds: number) => Promise<void>

/** What a submission needs of the world; tests hand in their own. */
interface SubmitOptions {
  /** Calls the edge function "voting-v2" once. */
  readonly invoke: (body: Record<string, unknown>) => Promise<unknown>
  readonly wait?: Sleep
  /** A whole number from 0 to `below` - 1. */
  readonly random?: (below: number) => number
}

/** Two transactions stood in each other's way: nothing was spent, and the next attempt may well succeed. */
export function isRetryableVoteConflict({ status, body }: BackendError): boolean {
  const details = status === 429 ? undefined : asJsonObject(body)
  return details?.domain_code === 'TX_CONFLICT_RETRYABLE' && details.retryable === true
}

/** The server counts so many votes that it asks for a moment of patience. */
export const isBusyServer = ({ status, body }: BackendError): boolean =>
  status === 429 && asJsonObject(body)?.retryable === true

/** Whether the failure leaves open what the server did: it may have counted the vote before the answer was lost. */
export const isVoteOutcomeUnknown = (error: unknown): boolean =>
  isOutcomeUnknown(error) && !isRetryableVoteConflict(error as BackendError)

/**
 * Sends one vote and answers what the server says. Every attempt carries the same request id, so that repeating it
 * never spends twice. A session that has expired is the caller's business, as is everything else that waiting does
 * not cure.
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
      const limit = isConflict ? conflictWaits[conflicts++] : transientWaits[failures++]
      if (limit === undefined) throw error
      // People who met once would meet again if they all waited equally long.
      await wait(isConflict ? random(limit + 1) : limit)
    }
  }
}
