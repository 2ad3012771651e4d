import { logVote } from '#/analytics/vote-analytics'
import { isRejected, type BackendError } from '#/backend'
import { serverNow } from '#/backend/server-clock'
import { walletApplier } from '#/features/wallet'
import { formatCount, texts } from '#/l10n'
import { formatVoteDateTime } from '#/l10n/vote-period'
import { VoteTransactionResultModel } from '#/models/vote-transaction'

import { updateVoteTotal } from '../../candidate/vote-totals'
import type { Ballot, VoteOutcome, VoteResponse } from '../ballot'
import { invokeVoting } from './invoke-voting'
import { releaseRequestId, reserveRequestId } from './request-ids'
import { UnknownVoteOutcome } from './unknown-vote-outcome'
import { isRetryableVoteConflict, isVoteOutcomeUnknown, submitVote, type Sleep } from './vote-transaction'

/** Whether the server has rejected this request for good. */
const isFinalRejection = (error: unknown): boolean =>
  isRejected(error) && !isRetryableVoteConflict(error as BackendError)

/**
 * Sends a vote of the vote portal. Idempotent: the same vote is charged once until the user sees that it has counted or
 * the server rejects it.
 */
export async function payFromWallet(
  ballot: Ballot,
  amount: bigint,
  userId: string,
  wait: Sleep,
): Promise<VoteResponse> {
  const { vote, voteItem, portal } = ballot
  const applyWallet = walletApplier()
  const { requestId, isRepeat } = await reserveRequestId({ userId, voteItemId: voteItem.id, amount: String(amount) })
  let isOutcomeUnknown = isRepeat
  const sentAt = serverNow()

  async function invoke(body: object): Promise<unknown> {
    try {
      return await invokeVoting('voting-v2', body, userId)
    } catch (error) {
      isOutcomeUnknown ||= isVoteOutcomeUnknown(error)
      throw error
    }
  }

  try {
    const request = { voteId: vote.id, voteItemId: voteItem.id, amount, requestId }
    const response = await submitVote(request, { invoke, wait })
    const apply = (): VoteOutcome => {
      const result = VoteTransactionResultModel.fromJson(response)
      applyWallet(result.wallet)
      updateVoteTotal(vote.id, portal, voteItem.id, result.updatedVoteTotal)
      logVote(vote, voteItem, result.usage)
      const isFromBefore = isRepeat && result.replayed && result.updatedAt.micros < sentAt.micros
      if (!isFromBefore) return { receipt: result }
      // The user may have wanted to give the same once more: this time nothing was counted.
      return { notice: texts().votedBefore(formatCount(amount), formatVoteDateTime(result.updatedAt)) }
    }
    return { apply, onShown: () => void releaseRequestId(requestId) }
  } catch (error) {
    if (isOutcomeUnknown && !isFinalRejection(error)) throw new UnknownVoteOutcome(error)
    await releaseRequestId(requestId)
    throw error
  }
}
