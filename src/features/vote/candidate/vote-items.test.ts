/*
 * Runs the candidate cache against a test backend: rows are changed in its database, then the code
 * under test refreshes, and the assertions read the query cache. Lists, the open vote page and the
 * totals refresh all write to the same cache entry, and the tests cover which of them wins.
 * Whether an observer is subscribed matters, because an entry in use is treated differently from
 * an inactive one.
 */
import { QueryObserver } from '@tanstack/react-query'
import { expect, test } from 'vitest'

import { queryClient } from '#/backend/query-client'
import { openTestBackend } from '#/backend/testing'

import { asyncVoteListProvider } from '../lists/vote-list'
import { asyncVoteDetailProvider, reloadVote } from '../vote-detail'
import { asyncVoteItemListProvider } from './vote-items'
import { refreshTotals, updateVoteTotal } from './vote-totals'

const { world, network } = await openTestBackend()
/**
 * Reads the cache directly instead of an observer's result, so it also works when nothing is
 * subscribed.
 */
const shownItems = () => queryClient.getQueryData(asyncVoteItemListProvider(1).queryKey)?.items ?? []
const ids = () => shownItems().map(({ id }) => id)

/** Observes the vote, as its page does. */
async function watchVote() {
  // The subscriptions make both queries active, which is how `cacheCardVoteItems` and
  // `shortenRankings` recognise an open page. Call the returned function at the end of a test, or
  // the entry stays active for the next one.
  const vote = new QueryObserver(queryClient, asyncVoteDetailProvider(1))
  const items = new QueryObserver(queryClient, asyncVoteItemListProvider(1))
  const stop = [vote.subscribe(() => {}), items.subscribe(() => {})]
  await Promise.all([vote.refetch(), items.refetch()])
  return () => stop.forEach((end) => end())
}

test('new totals change only their own rows', async () => {
  const leave = await watchVote()
  const before = shownItems()
  expect(ids()).toEqual([101, 102, 103, 104, 105, 106, 107, 108, 109, 110, 111])

  await refreshTotals(1)
  // Equal totals must leave the array itself in place, not just equal contents.
  expect(shownItems()).toBe(before)

  await world.database.rows('update vote_item set vote_total = 400000 where id = 103')
  await refreshTotals(1)
  expect(ids()).toEqual([101, 103, 102, 104, 105, 106, 107, 108, 109, 110, 111])
  // Compares by identity: a row that was rebuilt without a change would show up here too.
  expect(
    shownItems()
      .filter((item) => !before.includes(item))
      .map(({ id }) => id),
  ).toEqual([103])
  leave()
})

test('refetches all candidates once if the next totals show that one was added or removed', async () => {
  const leave = await watchVote()
  const [before] = shownItems()
  await world.database.rows('update vote_item set deleted_at = now() where id = 105')
  await world.database.rows(
    'insert into vote_item (id, vote_id, artist_id, vote_total) values (199, 1, 25, 300000), (198, 1, 26, 5)',
  )
  // Candidate 198 never reaches the parsed list, but its id is still among the fetched totals. The
  // two therefore keep differing after a full refetch, and only the remembered ids prevent another
  // one.
  await world.database.rows(`update artist set name = '"only a text"' where id = 26`)
  // A failed refetch does not count.
  network.losesAnswerOf = 'artist'
  // The refetch throws before the ids are remembered, so the next refresh must try again.
  await refreshTotals(1)
  network.losesAnswerOf = undefined
  network.requests.length = 0
  // The first pass refetches everything and remembers the ids. The other two see the same ids and
  // only update totals.
  for (const _ of [1, 2, 3]) await refreshTotals(1)
  expect(ids()).toEqual([101, 103, 102, 199, 104, 106, 107, 108, 109, 110, 111])
  expect(shownItems()[0]).toBe(before)
  expect(network.requests.filter((request) => request.includes('artist'))).toHaveLength(1)
  leave()
})

test('a list caches leaders for its cards, and does not shorten the ranking of an open page', async () => {
  const readList = () => queryClient.fetchInfiniteQuery(asyncVoteListProvider('active', 'all'))
  await readList()
  expect(ids()).toHaveLength(3)
  const leave = await watchVote()
  const everybody = ids()
  expect(everybody.length).toBeGreaterThan(3)
  await world.database.rows('update vote_item set vote_total = vote_total + 7 where id = 101')
  await readList()
  // The page is subscribed, so the three leaders from the list are merged into the complete
  // ranking instead of replacing it.
  expect(ids()).toEqual(everybody)
  const total = () => shownItems().find(({ id }) => id === 101)?.voteTotal
  const known = total()
  await refreshTotals(1)
  // The list has already brought the 7 extra votes into the open ranking, so the refresh finds
  // nothing new for this row.
  expect(total()).toBe(known)
  // Like a stale response.
  updateVoteTotal(1, 'vote', 101, known! + 50)
  await readList()
  // The list still reads the lower total from the database, and `Math.max` keeps the larger cached
  // one.
  expect(total()).toBe(known! + 50)
  leave()
  // Without an observer the list's result replaces the whole entry, which leaves three candidates.
  await readList()
  expect(ids()).toHaveLength(3)
})

test('the candidate of an achievement vote gets new totals although the page failed to load all candidates', async () => {
  await queryClient.fetchInfiniteQuery(asyncVoteListProvider('active', 'all'))
  const total = () => queryClient.getQueryData(asyncVoteItemListProvider(4).queryKey)?.items[0]?.voteTotal
  const before = total()!
  const page = new QueryObserver(queryClient, asyncVoteItemListProvider(4))
  const leave = page.subscribe(() => {})
  network.isCut = true
  // The failed refetch leaves the list's data in place. Since that is not partial, `refreshTotals`
  // and `updateVoteTotal` still accept it.
  await page.refetch()
  network.isCut = false
  await world.database.rows('update vote_item set vote_total = vote_total + 7 where id = 401')
  await refreshTotals(4)
  expect(total()).toBe(before + 7)
  updateVoteTotal(4, 'vote', 401, before + 9)
  expect(total()).toBe(before + 9)
  leave()
})

test('only the leaders stay cached of rankings that are no longer on screen, but all candidates of upcoming votes', async () => {
  const leave = await watchVote()
  // An admin has tried this vote before its start.
  await world.database.rows('update vote_item set vote_total = 1 where id = 2101')
  await queryClient.fetchInfiniteQuery(asyncVoteListProvider('upcoming', 'all'))
  // Complete data counts as fresh forever, so a `staleTime` of 0 is needed to force this fetch.
  await queryClient.fetchQuery({ ...asyncVoteItemListProvider(21), staleTime: 0 })
  const everybody = ids()
  const { totalVotes } = await queryClient.fetchQuery(asyncVoteItemListProvider(8))
  await queryClient.fetchQuery(asyncVoteItemListProvider(4))
  // A fetch shortens the inactive rankings before its own result is stored, so vote 8 is cut by a
  // fetch that comes after its own.
  await queryClient.fetchQuery(asyncVoteItemListProvider(2))
  const left = (voteId: number) => queryClient.getQueryData(asyncVoteItemListProvider(voteId).queryKey)
  // The sum still covers all candidates although only three are left.
  expect(left(8)).toMatchObject({ items: { length: 3 }, totalVotes, isPartial: true })
  expect(left(4)).toMatchObject({ items: { length: 1 }, isPartial: false })
  expect(left(21)).toMatchObject({ items: { length: 6 }, isPartial: false })
  expect(ids()).toEqual(everybody)
  leave()
})

test('stale totals do not revert a vote', async () => {
  const leave = await watchVote()
  // Not awaited on purpose: the refresh notes the update count before its request. The vote below
  // raises that count, so the response is dropped when it arrives.
  const refresh = refreshTotals(1)
  updateVoteTotal(1, 'vote', 111, 500_000)
  await refresh
  expect(ids()[0]).toBe(111)
  leave()
})

test('keeps the vote and its candidates offline', async () => {
  const leave = await watchVote()
  const before = [queryClient.getQueryData(asyncVoteDetailProvider(1).queryKey), shownItems()]
  network.isCut = true
  await Promise.all([reloadVote(1, 'vote'), refreshTotals(1)])
  network.isCut = false
  expect([queryClient.getQueryData(asyncVoteDetailProvider(1).queryKey), shownItems()]).toEqual(before)
  // A failed refetch changes the status to error but keeps the data, so the page still has
  // something to show.
  expect(queryClient.getQueryState(asyncVoteItemListProvider(1).queryKey)?.status).toBe('error')
  leave()
})
