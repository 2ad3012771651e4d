/*
 * Checks the price of votes for a partner's award, first as plain arithmetic and then with
 * `castVote` against a local server. The price comes from cached queries, so these are observed
 * before the first vote. The second test is one long sequence in which each step builds on the
 * votes before it: a refusal by the server, a counted vote, a lost response and the change of day.
 */
import { QueryObserver, type QueryKey, type QueryObserverOptions } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'

import { invokeFunction } from '#/backend'
import { queryClient } from '#/backend/query-client'
import { openTestBackend, signInAs } from '#/backend/testing'
import { userInfoProvider } from '#/features/account'
import { setLanguage, texts } from '#/l10n'
import type { VoteItemModel, VoteModel } from '#/models/vote'

import { asyncVoteItemListProvider } from '../../candidate/vote-items'
import type { VoteSuccess } from '../ballot'
import { dailyVoteCountProvider, endOfDay, maxPossibleVotes, partnerVoteUsage, currentPurse } from '../partner-price'
import { castVote } from './cast-vote'

const { world } = await openTestBackend()
await setLanguage('ko')
// `invokeVoting` reads `navigator.onLine` to tell an unsent vote from a lost one.
vi.stubGlobal('navigator', { onLine: true })

/**
 * The spaces and the capital letter in the partner's name must not keep the ballot from being paid
 * as a partner vote.
 */
const ballot = {
  vote: { id: 5, title: {}, partner: ' Orza ' } as VoteModel,
  voteItem: { id: 501 } as VoteItemModel,
  portal: 'vote' as const,
}

/** Observes a query, as the page and the dialog do. */
async function watch<Value, Key extends QueryKey>(
  provider: QueryObserverOptions<Value, Error, Value, Value, Key>,
): Promise<void> {
  // Resolves once there is data. The observer stays subscribed, so later refetches reach the
  // cache.
  const observer = new QueryObserver(queryClient, provider)
  observer.subscribe(() => {})
  await expect.poll(() => observer.getCurrentResult().data).toBeDefined()
}

/** Votes, star candy and bonus star candy on the server. */
async function onServer(userId: string) {
  // The order of the columns is the order of the returned numbers.
  const [row] = await world.database.rows<Record<string, string>>(
    `select vote_total, star_candy, star_candy_bonus from vote_item, user_profiles profile
    where vote_item.id = 501 and profile.id = $1`,
    [userId],
  )
  return Object.values(row!).map(Number)
}

test('uses up to five bonus votes a day first, all others cost 30 star candy', () => {
  // In the first case 5 votes use bonus candy and 100 star candies pay for 3 more, which makes 8
  // votes for 90 and 5. In the third, two bonus votes are left today but there is only one bonus
  // candy: 1 + 3 = 4. In the last, a count above five leaves no bonus votes, and 29 star candies
  // are too few for one vote.
  const cases: Array<
    [star: bigint, bonus: bigint, today: bigint, most: bigint, starCandy: bigint, bonusCandy: bigint]
  > = [
    [100n, 10n, 0n, 8n, 90n, 5n],
    [100n, 10n, 5n, 3n, 90n, 0n],
    [100n, 1n, 3n, 4n, 90n, 1n],
    [29n, 10n, 7n, 0n, 0n, 0n],
  ]
  for (const [starCandy, bonusStarCandy, dailyVoteCount, most, star, bonus] of cases) {
    const purse = { starCandy, bonusStarCandy, dailyVoteCount }
    expect(maxPossibleVotes(purse)).toBe(most)
    expect(partnerVoteUsage(most, purse)).toMatchObject({ starCandy: star, bonusStarCandy: bonus })
  }
})

test('a vote over the daily limit can be repeated with another amount, and a vote with a lost response is found', async () => {
  const userId = await signInAs('rich@fans.test')
  await Promise.all([watch(userInfoProvider()), watch(dailyVoteCountProvider(5)), watch(asyncVoteItemListProvider(5))])
  const [total = 0, star = 0, bonus = 0] = await onServer(userId)

  // Bypasses the app, so its cached count for today is still 0 although the five bonus votes are
  // used up.
  const onAnotherPhone = { vote_id: 5, vote_item_id: 501, user_id: userId, amount: 5, star_candy_usage: 0 }
  await invokeFunction('orza-voting-v2', { body: { ...onAnotherPhone, star_candy_bonus_usage: 5 } })
  // The app prices 8 votes with 5 bonus candies, and the server refuses. The refetch that follows
  // brings the count to 5.
  expect(await castVote(ballot, 8n)).toEqual({ refusal: texts().maxBonusVotesPerDay(5) })
  await expect.poll(() => currentPurse(5, userId).dailyVoteCount).toBe(5n)
  const counted = (await castVote(ballot, 2n)) as VoteSuccess
  expect(counted.receipt.addedVoteTotal).toBe(2)
  counted.onShown?.()
  const shown = queryClient.getQueryData(asyncVoteItemListProvider(5).queryKey)
  expect(shown?.items.find(({ id }) => id === 501)?.voteTotal).toBe(total + 7)
  // 5 votes from the other phone and 2 from here. The 2 cost 30 star candies each.
  expect(await onServer(userId)).toEqual([total + 7, star - 60, bonus - 5])
  await expect.poll(() => currentPurse(5, userId).starCandy).toBe(BigInt(star - 60))

  const reach = fetch
  let sent = 0
  // Waits for the server's response before failing, so the vote has counted when the connection
  // seems lost.
  vi.stubGlobal('fetch', async (input: string, init?: RequestInit) => {
    const response = await reach(input, init)
    if (!input.endsWith('orza-voting-v2')) return response
    sent++
    throw new TypeError('Failed to fetch')
  })
  expect(await castVote(ballot, 1n)).toMatchObject({ receipt: { addedVoteTotal: 1 } })
  await expect.poll(() => currentPurse(5, userId).starCandy).toBe(BigInt(star - 90))
  // The vote was found without a second request, which would have cost another 30.
  expect(sent).toBe(1)
  expect(await onServer(userId)).toEqual([total + 8, star - 90, bonus - 5])

  // After midnight there are new bonus votes, also in an open dialog.
  vi.useFakeTimers({ now: endOfDay().micros / 1_000 + 5_000, toFake: ['Date'] })
  // Only `Date` is faked, to five seconds after the end of the day. The cached count of the day
  // before must then be ignored without a refetch.
  expect(currentPurse(5, userId).dailyVoteCount).toBe(0n)
  vi.useRealTimers()
})
