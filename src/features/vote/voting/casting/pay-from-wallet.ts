import { logVote } from '#/analytics/vote-analytics'
import { isRejected, type BackendError } from '#/backend'
import { serverNow } from '#/backend/server-clock'
import { walletApplier } from '#/features/wallet'
import { formatCount, texts } from '#/l10n'
import { formatVoteDateTime } from '#/l10n/vote-period'
import { VoteTransactionResultModel } from '#/models/vote-transaction'

import { updateVoteTotal } from '../../candidate/vote-totals'
import type { Ballot, VoteOutcome } from '../ballot'
import { invokeVoting } from './invoke-voting'
import { releaseOnceShown, releaseRequestId, reserveRequestId } from './request-ids'
import { UnknownVoteOutcome } from './unknown-vote-outcome'
import { isRetryableVoteConflict, isVoteOutcomeUnknown, submitVote, type Sleep } from './vote-transaction'

/** Whether the server has decided about this very request: it has not counted it, and never will. */
const isRefusal = (error: unknown): boolean => isRejected(error) && !isRetryableVoteConflict(error as BackendError)

/**
 * Sends a vote of the vote portal and answers how to take in what the server said. It may be tried again at any time:
 * the same vote carries the same request id until the server has answered, and is paid once.
 */
export async function payFromWallet(
  ballot: Ballot,
  amount: bigint,
  userId: string,
  wait: Sleep,
): Promise<() => VoteOutcome> {
  const { vote, voteItem, portal } = ballot
  const applyWallet = walletApplier()
  const { requestId, isRepeat } = await reserveRequestId({ userId, voteItemId: voteItem.id, amount: String(amount) })
  let isInDoubt = isRepeat
  const sentAt = serverNow()

  async function invoke(body: object): Promise<unknown> {
    try {
      return await invokeVoting('voting-v2', body, userId)
    } catch (error) {
      isInDoubt ||= isVoteOutcomeUnknown(error)
      throw error
    }
  }

  try {
    const request = { voteId: vote.id, voteItemId: voteItem.id, amount, requestId }
    const answer = await submitVote(request, { invoke, wait })
    void releaseOnceShown(requestId)
    return () => {
      const result = VoteTransactionResultModel.fromJson(answer)
      applyWallet(result.wallet)
      updateVoteTotal(vote.id, portal, voteItem.id, result.updatedVoteTotal)
      logVote(vote, voteItem, result.usage)
      const isFromBefore = isRepeat && result.replayed && result.updatedAt.micros < sentAt.micros
      if (!isFromBefore) return { receipt: result }
      // The person may have wanted to be sure, or to give the same once more: nothing has come to it now.
      return { notice: texts().votedBefore(formatCount(amount), formatVoteDateTime(result.updatedAt)) }
    }
  } catch (error) {
    if (isInDoubt && !isRefusal(error)) throw new UnknownVoteOutcome(error)
    await releaseRequestId(requestId)
    throw error
  }
}
