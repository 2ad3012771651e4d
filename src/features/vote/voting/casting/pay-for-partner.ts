/*
 * Pays for a vote for a partner's award. The price is fixed once from the cached purse, and each
 * attempt sends the same body. Sending and applying the response are separate functions that
 * `sendWithoutRequestId` receives, because the request carries no id by which a repeated vote
 * could be recognized.
 */
import { logVote } from '#/analytics/vote-analytics'
import { BackendError } from '#/backend'
import { serverNow } from '#/backend/server-clock'
import { dateTime, int, nullable, record } from '#/core/record'

import { updateVoteTotal } from '../../candidate/vote-totals'
import type { Ballot, VoteOutcome, VoteResponse } from '../ballot'
import { partnerVoteUsage, currentPurse } from '../partner-price'
import { invokeVoting } from './invoke-voting'
import { sendWithoutRequestId } from './send-without-request-id'
import { isBusyServer, type Sleep } from './vote-transaction'

/**
 * Each field may be null. The amount and the server clock then fill the receipt.
 */
const PartnerVoteResponse = record('PartnerVoteResponse', {
  updatedVoteTotal: nullable(int, { key: 'updatedVoteTotal' }),
  addedVoteTotal: nullable(int, { key: 'addedVoteTotal' }),
  updatedAt: nullable(dateTime, { key: 'updatedAt' }),
})

/** Sends a vote for the partner's award. The app calculates the price from cached data, and the server checks it. */
export function payForPartner(ballot: Ballot, amount: bigint, userId: string, wait: Sleep): Promise<VoteResponse> {
  const { vote, voteItem } = ballot
  const usage = partnerVoteUsage(amount, currentPurse(vote.id, userId))
  // Amounts are converted because JSON cannot hold a `bigint`.
  const body = {
    vote_id: vote.id,
    vote_item_id: voteItem.id,
    amount: Number(amount),
    star_candy_usage: Number(usage.starCandy),
    star_candy_bonus_usage: Number(usage.bonusStarCandy),
    user_id: userId,
  }
  const call = () => invokeVoting('orza-voting-v2', body, userId)

  async function send(): Promise<unknown> {
    try {
      return await call()
    } catch (error) {
      // Only a busy server gets a second attempt, after 3 seconds. A lost response is passed on,
      // since sending again could charge the vote twice.
      if (!(error instanceof BackendError) || !isBusyServer(error)) throw error
      await wait(3_000)
      return call()
    }
  }
  function applyResponse(response: unknown): VoteOutcome {
    // Logged before the response is parsed, so a counted vote is logged even if parsing throws.
    logVote(vote, voteItem, usage)
    const { updatedVoteTotal, addedVoteTotal, updatedAt } = PartnerVoteResponse.fromJson(response)
    if (updatedVoteTotal !== null) updateVoteTotal(vote.id, 'vote', voteItem.id, updatedVoteTotal)
    return { receipt: { addedVoteTotal: addedVoteTotal ?? Number(amount), updatedAt: updatedAt ?? serverNow() } }
  }
  return sendWithoutRequestId({ ballot, amount, userId, send, applyResponse })
}
