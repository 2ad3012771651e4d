import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { formatCount, texts } from '#/l10n'
import { formatVoteDateTime } from '#/l10n/vote-period'

import type { Ballot, VoteOutcome, VoteResponse } from '../ballot'
import {
  countedAt,
  savePendingVote,
  findPendingVote,
  removePendingVote,
  timeLeft,
  type PendingVote,
} from './pending-votes'
import { EarlierVoteUnchecked, UnknownVoteOutcome } from './unknown-vote-outcome'
import { isVoteOutcomeUnknown } from './vote-transaction'

/** In milliseconds. */
const SEARCH_TIMEOUT = 5_000

/** Like `countedAt`, but takes 5 s at most, because the user is waiting. */
const findCounted = (vote: PendingVote) => withTimeout(SEARCH_TIMEOUT, countedAt(vote), 'Looking up the vote timed out')

interface VoteRequest {
  readonly ballot: Ballot
  readonly amount: bigint
  readonly userId: string
  readonly send: () => Promise<unknown>
  /** Updates what is on screen. Throws if the response is invalid. */
  readonly applyResponse: (response: unknown) => VoteOutcome
}

/**
 * Sends a vote to an edge function that takes no request id. A repeat would be charged again, so a vote is not retried
 * after a lost response. While it may still count, or cannot be looked up, the user's next vote is rejected with
 * `UnknownVoteOutcome`.
 */
export async function sendWithoutRequestId(vote: VoteRequest): Promise<VoteResponse> {
  const { ballot, amount, userId, send, applyResponse } = vote
  const earlier = await findPendingVote(userId)
  if (earlier) {
    // Before the search, because the vote may still count while that runs.
    const wait = timeLeft(earlier)
    const countedTime = await findCounted(earlier).catch((error: unknown) => {
      throw new EarlierVoteUnchecked(error)
    })
    if (!countedTime && wait > 0) throw new UnknownVoteOutcome(undefined, wait)
    // The new vote may be a repeat of the earlier one. So it is not sent, and the user sees that the earlier one counted.
    if (countedTime) {
      const notice = texts().votedBefore(formatCount(earlier.amount), formatVoteDateTime(countedTime))
      return { apply: () => ({ notice }), onShown: () => void removePendingVote(earlier) }
    }
    await removePendingVote(earlier)
  }

  const sent = await savePendingVote({ userId, voteItemId: ballot.voteItem.id, amount: Number(amount) })
  const onShown = () => void removePendingVote(sent)
  try {
    const response = await send()
    return { apply: () => applyResponse(response), onShown }
  } catch (error) {
    if (!isVoteOutcomeUnknown(error)) {
      await removePendingVote(sent)
      throw error
    }
    const countedTime = await findCounted(sent).catch((cause: unknown) =>
      logger.warning('Looking up the vote failed', cause),
    )
    if (!countedTime) throw new UnknownVoteOutcome(error, timeLeft(sent))
    return { apply: () => ({ receipt: { addedVoteTotal: Number(amount), updatedAt: countedTime } }), onShown }
  }
}
