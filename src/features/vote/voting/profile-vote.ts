import { logVote } from '#/analytics/vote-analytics'
import { BackendError, invokeFunction } from '#/backend'
import { queryClient } from '#/backend/query-client'
import { now } from '#/core/date-time'
import { dateTime, int, nullable, record, required } from '#/core/record'
import { withTimeLimit } from '#/core/time-limit'
import { refreshUserInfo, userInfoProvider } from '#/features/account'

import { asyncVoteItemListProvider } from '../detail/vote-items'
import type { Ballot, VoteReceipt } from './ballot'
import { reportVoteFailure } from './vote-failure'
import { VoteInDoubt } from './vote-in-doubt'
import { stopUnlessPresent, withSession } from './vote-session'
import { raiseTotal, readTotals, showCountedTotal } from './vote-totals'
import { isWithoutAnswer, type Wait } from './vote-transaction'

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

/** Whose last vote got no answer, until their balance and the totals have been read again. */
let inDoubt: string | undefined

/** The profile as it is after a vote; an answer that is on its way may be from before it. */
export async function readBalance(): Promise<void> {
  await queryClient.cancelQueries(userInfoProvider())
  await refreshUserInfo()
}

async function readAgain({ vote, portal }: Ballot): Promise<void> {
  await Promise.all([
    queryClient.fetchQuery({ ...userInfoProvider(), staleTime: 0 }),
    queryClient.fetchQuery({ ...asyncVoteItemListProvider(vote.id, portal), staleTime: 0 }),
  ])
  inDoubt = undefined
}

/** Calls again, a little later each time, while the server has too much to do. */
async function patiently(call: () => Promise<unknown>, wait: Wait): Promise<unknown> {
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

/** A vote of the picture portal, paid from the profile. Nothing marks a repeat, so it is never sent again unanswered. */
export async function castFromProfile(
  ballot: Ballot,
  amount: bigint,
  userId: string,
  wait: Wait,
): Promise<VoteReceipt> {
  if (inDoubt === userId) {
    // The person first has to see whether the last vote counted.
    const failure = await readAgain(ballot).catch((error: unknown) => error)
    throw new VoteInDoubt(failure)
  }
  const usage = picVoteUsage(amount, queryClient.getQueryData(userInfoProvider(userId).queryKey)?.starCandyBonus)
  const body = {
    vote_id: ballot.vote.id,
    vote_item_id: ballot.voteItem.id,
    amount: Number(amount),
    user_id: userId,
    star_candy_usage: Number(usage.starCandy),
    star_candy_bonus_usage: Number(usage.bonusStarCandy),
  }
  const call = () => {
    stopUnlessPresent(userId)
    return withTimeLimit(20_000, invokeFunction('pic-voting-v2', { body }), 'The vote was not answered')
  }

  const takeBack = raiseTotal(ballot, amount)
  let answer: unknown
  try {
    answer = await withSession(ballot.portal, () => patiently(call, wait))
  } catch (error) {
    takeBack()
    if (!isWithoutAnswer(error)) throw error
    inDoubt = userId
    void readAgain(ballot).catch(() => {})
    throw new VoteInDoubt(error)
  }

  logVote(ballot.vote, ballot.voteItem, usage)
  void readBalance()
  try {
    const { updatedVoteTotal, ...receipt } = PicVoteAnswer.fromJson(answer)
    if (updatedVoteTotal !== null) showCountedTotal(ballot, updatedVoteTotal)
    return receipt
  } catch (error) {
    reportVoteFailure(error, true, ballot)
    void readTotals(ballot)
    return { addedVoteTotal: Number(amount), updatedAt: now() }
  }
}
