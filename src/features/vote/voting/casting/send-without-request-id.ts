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
import { UnknownVoteOutcome } from './unknown-vote-outcome'
import { isVoteOutcomeUnknown } from './vote-transaction'

const SEARCH_TIMEOUT = 5_000

/** When the vote was counted, as far as that can be found out while somebody waits. */
const findCounted = (vote: PendingVote) =>
  withTimeout(SEARCH_TIMEOUT, countedAt(vote), 'The votes of the person were not read in time').catch(
    (error: unknown) => {
      logger.warning('It could not be looked up whether a vote counted', error)
      return undefined
    },
  )

interface Sending {
  readonly ballot: Ballot
  readonly amount: bigint
  readonly userId: string
  readonly send: () => Promise<unknown>
  /** Takes in what the server said. */
  readonly takeAnswer: (answer: unknown) => VoteOutcome
}

/**
 * Sends a vote that no request id marks: a repeat would be paid again. So it never goes out again unanswered, and no
 * other follows it before the person's own votes have told that it counted or the server can no longer count it.
 */
export async function sendWithoutRequestId(vote: Sending): Promise<VoteResponse> {
  const { ballot, amount, userId, send, takeAnswer } = vote
  const earlier = await findPendingVote(userId)
  if (earlier) {
    const time = await findCounted(earlier)
    if (!time && timeLeft(earlier) > 0) throw new UnknownVoteOutcome(undefined, timeLeft(earlier))
    await removePendingVote(userId)
    if (time) {
      const notice = texts().votedBefore(formatCount(earlier.amount), formatVoteDateTime(time))
      return { apply: () => ({ notice }) }
    }
  }

  const sent = await savePendingVote({ userId, voteItemId: ballot.voteItem.id, amount: Number(amount) })
  try {
    const answer = await send()
    await removePendingVote(userId)
    return { apply: () => takeAnswer(answer) }
  } catch (error) {
    if (!isVoteOutcomeUnknown(error)) {
      await removePendingVote(userId)
      throw error
    }
    const time = await findCounted(sent)
    if (!time) throw new UnknownVoteOutcome(error, timeLeft(sent))
    await removePendingVote(userId)
    return { apply: () => ({ receipt: { addedVoteTotal: Number(amount), updatedAt: time } }) }
  }
}
