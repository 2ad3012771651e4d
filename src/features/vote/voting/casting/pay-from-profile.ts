/*
 * Pays for a vote through an edge function, with the candy split between bonus and star candy. The
 * vote is stored as unsettled and the total on screen raised before the call. An answer or a
 * rejection closes the stored vote. A lost answer leaves it open, so the person's next vote stops
 * at the first check. On success the caller gets a function that takes the answer in, and nothing
 * is parsed before it runs.
 */
import { logVote } from '#/analytics/vote-analytics'
import { BackendError, invokeFunction } from '#/backend'
import { queryClient } from '#/backend/query-client'
import { dateTime, int, nullable, record, required } from '#/core/record'
import { userInfoProvider } from '#/features/account'

import type { Ballot, VoteOutcome } from '../ballot'
import { keepReadingAgain, readAgain } from './read-again'
import { closeVote, isUnsettled, openVote } from './unsettled-votes'
import { VoteInDoubt } from './vote-in-doubt'
import { stopUnlessPresent } from './vote-session'
import { raiseTotal, showCountedTotal } from './vote-totals'
import { isWithoutAnswer, timeLimit, type Wait } from './vote-transaction'

const PicVoteAnswer = record('PicVoteAnswer', {
  updatedVoteTotal: nullable(int, { key: 'updatedVoteTotal' }),
  addedVoteTotal: required(int, { key: 'addedVoteTotal' }),
  updatedAt: required(dateTime, { key: 'updatedAt' }),
})

/** Bonus candy goes first. */
export function picVoteUsage(amount: bigint, owned: number | null | undefined) {
  const bonus = BigInt(Math.max(owned ?? 0, 0))
  // With 5 bonus candy, a vote of 12 takes 5 bonus and 7 star candy; with 20, it takes 12 bonus
  // and no star candy.
  const bonusStarCandy = amount < bonus ? amount : bonus
  return { starCandy: amount - bonusStarCandy, bonusStarCandy, cottonCandy: 0n }
}

/** Calls again, a little later each time, while the server has too much to do. */
async function patiently(call: () => Promise<unknown>, wait: Wait): Promise<unknown> {
  for (const pause of [700, 1_400]) {
    try {
      // Without `await` here, a rejection would skip the catch block and never be repeated.
      return await call()
    } catch (error) {
      // Only a 429 leads to another call. A lost answer must leave at once, because a second call
      // could be charged again.
      if (!(error instanceof BackendError) || error.status !== 429) throw error
      await wait(pause)
    }
  }
  // The third and last try: its 429 goes to the caller.
  return call()
}

/**
 * Sends a vote of the picture portal. Nothing marks a repeat, so it is never sent again unanswered: balance and totals
 * are read first, and the person looks at them.
 */
export async function payFromProfile(
  ballot: Ballot,
  amount: bigint,
  userId: string,
  wait: Wait,
): Promise<() => VoteOutcome> {
  if (await isUnsettled(userId)) {
    await readAgain(ballot).catch(() => {})
    throw new VoteInDoubt(undefined)
  }
  // Nothing leaves the phone, so nothing is in doubt.
  if (navigator.onLine === false) throw new BackendError('NetworkError', { status: 0, body: 'There is no network' })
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
    // Checked for each try, since somebody else may have signed in during a pause.
    stopUnlessPresent(userId)
    return invokeFunction('pic-voting-v2', { body, timeout: timeLimit })
  }

  // Stored before the call, so that the vote still counts as unsettled if the app is closed before
  // an answer comes.
  await openVote(userId)
  const takeBack = raiseTotal(ballot, amount)
  try {
    const answer = await patiently(call, wait)
    await closeVote(userId)
    return () => {
      void keepReadingAgain(ballot)
      logVote(ballot.vote, ballot.voteItem, usage)
      const { updatedVoteTotal, ...receipt } = PicVoteAnswer.fromJson(answer)
      if (updatedVoteTotal !== null) showCountedTotal(ballot, updatedVoteTotal)
      return { receipt }
    }
  } catch (error) {
    takeBack()
    // Thrown before `closeVote`, so the stored vote keeps blocking the next one until it is
    // settled or too old.
    if (isWithoutAnswer(error)) throw new VoteInDoubt(error)
    await closeVote(userId)
    throw error
  }
}
