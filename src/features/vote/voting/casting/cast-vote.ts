import { serverNow } from '#/backend/server-clock'
import { currentUserId } from '#/backend/session'
import { pause } from '#/core/pause'

import { isForPartner, type Ballot, type VoteOutcome } from '../ballot'
import { assertSignedInAs } from './invoke-voting'
import { payForPartner } from './pay-for-partner'
import { payForPicture } from './pay-for-picture'
import { payFromWallet } from './pay-from-wallet'
import { refetchUntilSettled } from './refetch-until-settled'
import { outcomeOfFailure, reportVoteFailure } from './vote-failure'
import type { Sleep } from './vote-transaction'

const wayToPay = (ballot: Ballot) => {
  if (isForPartner(ballot)) return payForPartner
  return ballot.portal === 'pic' ? payForPicture : payFromWallet
}

/**
 * Carries a vote from the confirmed amount to what became of it. It needs no screen and never fails: whoever closes the
 * dialog or leaves the page meanwhile loses neither the vote nor the word about it.
 */
export async function castVote(ballot: Ballot, amount: bigint, wait: Sleep = pause): Promise<VoteOutcome> {
  const userId = currentUserId()
  const pay = wayToPay(ballot)
  try {
    assertSignedInAs(userId)
    const takeAnswer = await pay(ballot, amount, userId, wait)
    // The vote stands. What goes wrong from here on is reported and read anew, and never told as a failure.
    try {
      const outcome = takeAnswer()
      // Only where the wallet pays does the answer tell the new balance.
      if (pay !== payFromWallet) void refetchUntilSettled(ballot)
      return outcome
    } catch (error) {
      reportVoteFailure(error, true, ballot)
      void refetchUntilSettled(ballot)
      return { receipt: { addedVoteTotal: Number(amount), updatedAt: serverNow() } }
    }
  } catch (error) {
    reportVoteFailure(error, false, ballot)
    void refetchUntilSettled(ballot)
    return outcomeOfFailure(error, ballot)
  }
}
