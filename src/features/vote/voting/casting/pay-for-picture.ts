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

const PicVoteAnswer = record('PicVoteAnswer', {
  updatedVoteTotal: nullable(int, { key: 'updatedVoteTotal' }),
  addedVoteTotal: required(int, { key: 'addedVoteTotal' }),
  updatedAt: required(dateTime, { key: 'updatedAt' }),
})

/** Bonus candy goes first. */
export function picVoteUsage(amount: bigint, owned: number | null | undefined) {
  const bonus = BigInt(Math.max(owned ?? 0, 0))
  const bonusStarCandy = amount < bonus ? amount : bonus
  return { starCandy: amount - bonusStarCandy, bonusStarCandy, cottonCandy: 0n }
}

/** Calls again, a little later each time, while the server has too much to do. */
async function patiently(call: () => Promise<unknown>, wait: Sleep): Promise<unknown> {
  for (const pause of [700, 1_400]) {
    try {
      return await call()
    } catch (error) {
      if (!(error instanceof BackendError) || error.status !== 429) throw error
      await wait(pause)
    }
  }
  return call()
}

/** Sends a vote of the picture portal. */
export function payForPicture(ballot: Ballot, amount: bigint, userId: string, wait: Sleep): Promise<VoteResponse> {
  const { vote, voteItem, portal } = ballot
  const usage = picVoteUsage(amount, queryClient.getQueryData(userInfoProvider(userId).queryKey)?.starCandyBonus)
  const body = {
    vote_id: vote.id,
    vote_item_id: voteItem.id,
    amount: Number(amount),
    user_id: userId,
    star_candy_usage: Number(usage.starCandy),
    star_candy_bonus_usage: Number(usage.bonusStarCandy),
  }
  const send = () => patiently(() => invokeVoting('pic-voting-v2', body, userId), wait)
  function takeAnswer(answer: unknown): VoteOutcome {
    logVote(vote, voteItem, usage)
    const { updatedVoteTotal, ...receipt } = PicVoteAnswer.fromJson(answer)
    if (updatedVoteTotal !== null) updateVoteTotal(vote.id, portal, voteItem.id, updatedVoteTotal)
    return { receipt }
  }
  return sendWithoutRequestId({ ballot, amount, userId, send, takeAnswer })
}
