/*
 * Pays for a vote in the picture portal with bonus and star candy. The split is calculated once
 * from the cached user info and stays the same for each attempt. The request has no id, so
 * `sendWithoutRequestId` receives the sending and the applying as separate functions, and only a
 * 429 is retried here.
 */
import { logVote } from '#/analytics/vote-analytics'
import { BackendError } from '#/backend'
import { queryClient } from '#/backend/query-client'
import { dateTime, int, nullable, record, required } from '#/core/record'
import { userInfoProvider } from '#/features/account'

import { updateVoteTotal } from '../../candidate/vote-totals'
import type { Ballot, VoteOutcome, VoteResponse } from '../ballot'
import { invokeVoting } from './invoke-voting'
import { sendWithoutRequestId } from './send-without-request-id'
import type { Sleep } from './vote-transaction'

/**
 * A response without `addedVoteTotal` or `updatedAt` makes the parsing throw. `castVote` then
 * builds the receipt from the amount.
 */
const PicVoteResponse = record('PicVoteResponse', {
  updatedVoteTotal: nullable(int, { key: 'updatedVoteTotal' }),
  addedVoteTotal: required(int, { key: 'addedVoteTotal' }),
  updatedAt: required(dateTime, { key: 'updatedAt' }),
})

/** Splits the price: bonus candy is used first. */
export function picVoteUsage(amount: bigint, owned: number | null | undefined) {
  // Unknown counts as 0, and so does a negative value: with -5, a vote of 50 would otherwise cost
  // 55 star candies.
  const bonus = BigInt(Math.max(owned ?? 0, 0))
  const bonusStarCandy = amount < bonus ? amount : bonus
  return { starCandy: amount - bonusStarCandy, bonusStarCandy, cottonCandy: 0n }
}

/** Retries with back-off while the server is too busy (429). */
async function retryWhileBusy(call: () => Promise<unknown>, wait: Sleep): Promise<unknown> {
  // At most three calls. The last one is outside the loop, so its error reaches the caller
  // whatever it is.
  for (const delay of [700, 1_400]) {
    try {
      return await call()
    } catch (error) {
      // A lost connection is not retried: the vote may have counted.
      if (!(error instanceof BackendError) || error.status !== 429) throw error
      await wait(delay)
    }
  }
  return call()
}

/** Sends a vote of the picture portal. */
export function payForPicture(ballot: Ballot, amount: bigint, userId: string, wait: Sleep): Promise<VoteResponse> {
  const { vote, voteItem, portal } = ballot
  // If the user info is not in the cache, the whole price is taken from star candy.
  const usage = picVoteUsage(amount, queryClient.getQueryData(userInfoProvider(userId).queryKey)?.starCandyBonus)
  const body = {
    vote_id: vote.id,
    vote_item_id: voteItem.id,
    amount: Number(amount),
    user_id: userId,
    star_candy_usage: Number(usage.starCandy),
    star_candy_bonus_usage: Number(usage.bonusStarCandy),
  }
  const send = () => retryWhileBusy(() => invokeVoting('pic-voting-v2', body, userId), wait)
  function applyResponse(response: unknown): VoteOutcome {
    logVote(vote, voteItem, usage)
    const { updatedVoteTotal, ...receipt } = PicVoteResponse.fromJson(response)
    // Without a new total the ranking keeps its value until the refetch that `castVote` starts.
    if (updatedVoteTotal !== null) updateVoteTotal(vote.id, portal, voteItem.id, updatedVoteTotal)
    return { receipt }
  }
  return sendWithoutRequestId({ ballot, amount, userId, send, applyResponse })
}
