/*
 * Checks how the cached candidate list of a vote behaves when full readings, polled totals and a
 * vote just cast meet. The tests share one test backend and the app's query client, and judge the
 * outcome by what the cache holds afterwards, often by object identity, because a row that is
 * replaced is drawn again.
 */
import { QueryObserver } from '@tanstack/react-query'
import { expect, test } from 'vitest'

import { queryClient } from '#/backend/query-client'
import { openTestBackend } from '#/backend/testing'

import { asyncVoteDetailProvider, reloadVote } from './vote-detail'
import { asyncVoteItemListProvider, refreshTotals, updateVoteTotal } from './vote-items'

const { world, network } = await openTestBackend()
const shownItems = () => queryClient.getQueryData(asyncVoteItemListProvider(1).queryKey) ?? []
const ids = () => shownItems().map(({ id }) => id)

/** Keeps the vote as a page would that shows it. */
async function watchVote() {
  const vote = new QueryObserver(queryClient, asyncVoteDetailProvider(1))
  const items = new QueryObserver(queryClient, asyncVoteItemListProvider(1))
  const stop = [vote.subscribe(() => {}), items.subscribe(() => {})]
  await Promise.all([vote.refetch(), items.refetch()])
  return () => stop.forEach((end) => end())
}

test('new totals change the rows that they are of; who came or went shows with the next reading', async () => {
  const leave = await watchVote()
  const before = shownItems()
  expect(ids()).toEqual([101, 102, 103, 104, 105, 106, 107, 108, 109, 110, 111])

  // Equal totals make `withTotals` answer undefined, so nothing is written and even the array
  // stays the same.
  await refreshTotals(1)
  expect(shownItems()).toBe(before)

  await world.database.rows('update vote_item set vote_total = 400000 where id = 103')
  await world.database.rows('update vote_item set deleted_at = now() where id = 105')
  // With 400000 votes 103 overtakes 102. The answer has no total for the deleted 105, which
  // therefore keeps its old one and its place.
  await refreshTotals(1)
  expect(ids()).toEqual([101, 103, 102, 104, 105, 106, 107, 108, 109, 110, 111])
  expect(
    shownItems()
      .filter((item) => !before.includes(item))
      .map(({ id }) => id),
  ).toEqual([103])

  await reloadVote(1, 'vote')
  expect(ids()).not.toContain(105)
  expect(before).toContain(shownItems()[0])
  leave()
})

test('a vote that is cast while totals are on their way is not taken back by them', async () => {
  const leave = await watchVote()
  // Not awaited: `refreshTotals` notes the `dataUpdateCount` of the list before its first await,
  // so the update below outdates its answer, which is then dropped.
  const refresh = refreshTotals(1)
  updateVoteTotal(1, 'vote', 111, 500_000)
  await refresh
  expect(ids()[0]).toBe(111)
  leave()
})

test('without a network the vote and its candidates stay', async () => {
  const leave = await watchVote()
  const before = [queryClient.getQueryData(asyncVoteDetailProvider(1).queryKey), shownItems()]
  network.isCut = true
  await Promise.all([reloadVote(1, 'vote'), refreshTotals(1)])
  network.isCut = false
  expect([queryClient.getQueryData(asyncVoteDetailProvider(1).queryKey), shownItems()]).toEqual(before)
  // `refreshTotals` catches its failure and leaves the cache alone, so this status comes from the
  // reload.
  expect(queryClient.getQueryState(asyncVoteItemListProvider(1).queryKey)?.status).toBe('error')
  leave()
})

test.each(['vote', 'pic'] as const)('in the portal "%s" the candidates come with their vote', async (portal) => {
  // Nothing here fetches the list itself, so its ids are found only if reading the vote has filled
  // that cache entry too.
  const vote = await queryClient.fetchQuery(asyncVoteDetailProvider(7, portal))
  const items = queryClient.getQueryData(asyncVoteItemListProvider(7, portal).queryKey)
  expect([vote?.voteItem?.length, items?.map(({ id }) => id)]).toEqual([2, [701, 702]])
})
