import { EdgeAuthRecoveryException } from '#/backend'
import { currentUserId } from '#/backend/session'
import { refreshWallet } from '#/features/wallet'

import type { Ballot, VoteOutcome } from './ballot'
import { castFromProfile, readBalance } from './profile-vote'
import { reportVoteFailure, voteErrorMessage } from './vote-failure'
import { readTotals } from './vote-totals'
import { pause, type Wait } from './vote-transaction'
import { castFromWallet } from './wallet-vote'

/**
 * Carries a vote from the confirmed amount to what became of it. It needs no screen and never fails: whoever closes the
 * dialog or leaves the page meanwhile loses neither the vote nor the word about it.
 */
export async function castVote(ballot: Ballot, amount: bigint, wait: Wait = pause): Promise<VoteOutcome> {
  const userId = currentUserId()
  const isPic = ballot.portal === 'pic'
  try {
    if (userId === null) throw new EdgeAuthRecoveryException('refreshFailed')
    return { receipt: await (isPic ? castFromProfile : castFromWallet)(ballot, amount, userId, wait) }
  } catch (error) {
    reportVoteFailure(error, false, ballot)
    void readTotals(ballot)
    void (isPic ? readBalance() : refreshWallet())
    return { message: voteErrorMessage(error, ballot.portal) }
  }
}
