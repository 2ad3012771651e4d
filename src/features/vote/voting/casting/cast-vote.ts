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

const paymentFor = (ballot: Ballot) => {
  if (isForPartner(ballot)) return payForPartner
  return ballot.portal === 'pic' ? payForPicture : payFromWallet
}

/** Sends a vote and returns its outcome. Never rejects, and needs no screen: the user may close the dialog before. */
export async function castVote(ballot: Ballot, amount: bigint, wait: Sleep = pause): Promise<VoteOutcome> {
  const userId = currentUserId()
  const pay = paymentFor(ballot)
  try {
    assertSignedInAs(userId)
    const { apply, onShown } = await pay(ballot, amount, userId, wait)
    // The vote has counted: an invalid response is reported, but not shown as a failure.
    try {
      const outcome = apply()
      // The other two responses do not contain the new balance.
      if (pay !== payFromWallet) void refetchUntilSettled(ballot, { hasCounted: true })
      return { ...outcome, onShown }
    } catch (error) {
      reportVoteFailure(error, true, ballot)
      void refetchUntilSettled(ballot, { hasCounted: true })
      return { receipt: { addedVoteTotal: Number(amount), updatedAt: serverNow() }, onShown }
    }
  } catch (error) {
    reportVoteFailure(error, false, ballot)
    void refetchUntilSettled(ballot, { hasCounted: false })
    return outcomeOfFailure(error, ballot)
  }
}
