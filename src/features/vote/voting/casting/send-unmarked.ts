import { logger } from '#/core/logger'
import { withTimeLimit } from '#/core/time-limit'
import { formatCount, texts } from '#/l10n'
import { formatVoteDateTime } from '#/l10n/vote-period'

import type { Ballot, VoteOutcome } from '../ballot'
import { countedAt, noteVote, openUnmarkedVote, settleVote, timeLeft, type UnmarkedVote } from './unmarked-votes'
import { VoteInDoubt } from './vote-in-doubt'
import { isWithoutAnswer } from './vote-transaction'

const LONGEST_SEARCH = 5_000

/** When the vote was counted, as far as that can be found out while somebody waits. */
const findCounted = (vote: UnmarkedVote) =>
  withTimeLimit(LONGEST_SEARCH, countedAt(vote), 'The votes of the person were not read in time').catch(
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
export async function sendUnmarked(vote: Sending): Promise<() => VoteOutcome> {
  const { ballot, amount, userId, send, takeAnswer } = vote
  const earlier = await openUnmarkedVote(userId)
  if (earlier) {
    const time = await findCounted(earlier)
    if (!time && timeLeft(earlier) > 0) throw new VoteInDoubt(undefined, timeLeft(earlier))
    await settleVote(userId)
    if (time) return () => ({ notice: texts().votedBefore(formatCount(earlier.amount), formatVoteDateTime(time)) })
  }

  const sent = await noteVote({ userId, voteItemId: ballot.voteItem.id, amount: Number(amount) })
  try {
    const answer = await send()
    await settleVote(userId)
    return () => takeAnswer(answer)
  } catch (error) {
    if (!isWithoutAnswer(error)) {
      await settleVote(userId)
      throw error
    }
    const time = await findCounted(sent)
    if (!time) throw new VoteInDoubt(error, timeLeft(sent))
    await settleVote(userId)
    return () => ({ receipt: { addedVoteTotal: Number(amount), updatedAt: time } })
  }
}
