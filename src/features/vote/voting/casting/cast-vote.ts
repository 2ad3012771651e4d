import { currentUserId } from '#/backend/session'
import { now } from '#/core/date-time'
import { texts } from '#/l10n'

import { votesUnderWay } from '../../detail/ranking/vote-items'
import { formatVoteDateTime } from '#/l10n/vote-period'
import type { Ballot, VoteOutcome, VoteReceipt } from '../ballot'
import { payFromProfile } from './pay-from-profile'
import { payFromWallet } from './pay-from-wallet'
import { keepReadingAgain } from './read-again'
import { reportVoteFailure, voteErrorMessage } from './vote-failure'
import { stopUnlessPresent } from './vote-session'
import { pause, type Wait } from './vote-transaction'

/** In microseconds. Whoever tries again sooner finishes the same vote; later they mean to give once more. */
const SAME_VOTE = 600_000_000

/** An old vote that was in doubt until now: nothing has come to it, and the person has to know. */
const outcomeOf = (receipt: VoteReceipt): VoteOutcome =>
  receipt.replayed && now().micros - receipt.updatedAt.micros > SAME_VOTE
    ? { notice: texts().votedBefore(formatVoteDateTime(receipt.updatedAt)) }
    : { receipt }

/**
 * Carries a vote from the confirmed amount to what became of it. It needs no screen and never fails: whoever closes the
 * dialog or leaves the page meanwhile loses neither the vote nor the word about it.
 */
export async function castVote(ballot: Ballot, amount: bigint, wait: Wait = pause): Promise<VoteOutcome> {
  const userId = currentUserId()
  const pay = ballot.portal === 'pic' ? payFromProfile : payFromWallet
  votesUnderWay.add(ballot.vote.id)
  try {
    stopUnlessPresent(userId)
    const takeAnswer = await pay(ballot, amount, userId, wait)
    // The vote stands. What goes wrong from here on is reported and read anew, and never told as a failure.
    try {
      return outcomeOf(takeAnswer())
    } catch (error) {
      reportVoteFailure(error, true, ballot)
      void keepReadingAgain(ballot)
      return { receipt: { addedVoteTotal: Number(amount), updatedAt: now() } }
    }
  } catch (error) {
    reportVoteFailure(error, false, ballot)
    void keepReadingAgain(ballot)
    return { message: voteErrorMessage(error, ballot.portal) }
  } finally {
    votesUnderWay.delete(ballot.vote.id)
  }
}
