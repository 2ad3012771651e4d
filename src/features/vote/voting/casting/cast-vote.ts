import { serverNow } from '#/backend/server-clock'
import { currentUserId } from '#/backend/session'
import { pause } from '#/core/pause'

import { isForPartner, type Ballot, type VoteOutcome } from '../ballot'
import { stopUnlessPresent } from './call-voting'
import { payForPartner } from './pay-for-partner'
import { payForPicture } from './pay-for-picture'
import { payFromWallet } from './pay-from-wallet'
import { keepReadingAgain } from './read-again'
import { outcomeOfFailure, reportVoteFailure } from './vote-failure'
import type { Wait } from './vote-transaction'

const wayToPay = (ballot: Ballot) => {
  if (isForPartner(ballot)) return payForPartner
  return ballot.portal === 'pic' ? payForPicture : payFromWallet
}

/**
 * Carries a vote from the confirmed amount to what became of it. It needs no screen and never fails: whoever closes the
 * dialog or leaves the page meanwhile loses neither the vote nor the word about it.
 */
export async function castVote(ballot: Ballot, amount: bigint, wait: Wait = pause): Promise<VoteOutcome> {
  const userId = currentUserId()
  const pay = wayToPay(ballot)
  try {
    stopUnlessPresent(userId)
    const takeAnswer = await pay(ballot, amount, userId, wait)
    // The vote stands. What goes wrong from here on is reported and read anew, and never told as a failure.
    try {
      const outcome = takeAnswer()
      // Only where the wallet pays does the answer tell the new balance.
      if (pay !== payFromWallet) void keepReadingAgain(ballot)
      return outcome
    } catch (error) {
      reportVoteFailure(error, true, ballot)
      void keepReadingAgain(ballot)
      return { receipt: { addedVoteTotal: Number(amount), updatedAt: serverNow() } }
    }
  } catch (error) {
    reportVoteFailure(error, false, ballot)
    void keepReadingAgain(ballot)
    return outcomeOfFailure(error, ballot)
  }
}
