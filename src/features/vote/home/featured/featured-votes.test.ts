/*
 * Tests the featured votes against a test database and, for the refetch times, against a fake
 * clock. `fetchActiveFeaturedVotes` returns the votes, while their candidates are checked through
 * `shown`, which reads the query cache. A fetch therefore has to come before each `shown`.
 */
import { environmentManager, QueryObserver } from '@tanstack/react-query'
import { afterEach, expect, it, vi } from 'vitest'

import { queryClient } from '#/backend'
import { openTestBackend } from '#/backend/testing'
import { pause } from '#/core/pause'
import { VoteModel } from '#/models/vote'

import { asyncVoteItemListProvider } from '../../candidate/vote-items'
import {
  asyncActiveFeaturedVotesProvider,
  fetchActiveFeaturedVotes,
  topShareOf,
  waitForFirstEnd,
} from './featured-votes'

/**
 * One backend serves all tests of the file, so their edits add up. Each test edits other votes: 1,
 * then 3 and 7, then 2.
 */
const { world } = await openTestBackend()

// Also runs after a failed test, so that a fake clock does not leak into the next one.
afterEach(() => vi.useRealTimers())

/** Returns the names on the card of a vote. */
const shown = (voteId: number) => queryClient.getQueryData(asyncVoteItemListProvider(voteId).queryKey)!

it('the leader has the most votes of all candidates that are not deleted', async () => {
  // Uses the order of the fetch, with missing totals last. Totals can arrive as text, hence the
  // `Number` calls below.
  const candidates = await world.database.rows<{ id: string; vote_total: string | null }>(
    'select id, vote_total from vote_item where vote_id = 1 and deleted_at is null order by vote_total desc nulls last',
  )
  const [first, second, ...others] = candidates
  await world.database.rows('update vote_item set deleted_at = now() where id = $1', [first?.id])
  await fetchActiveFeaturedVotes()
  expect(shown(1).items[0]?.id).toBe(Number(second?.id))
  // Adds up all remaining candidates, not just those on the card, because the share is measured
  // against the whole vote.
  const sum = [second, ...others].reduce((total, candidate) => total + Number(candidate?.vote_total), 0)
  expect(topShareOf(shown(1))).toBe(Number(second?.vote_total) / sum)

  // A leader whose row is invalid is not shown, but counts.
  await world.database.rows(
    `update artist set name = '"only a text"' where id = (select artist_id from vote_item where id = $1)`,
    [others[0]?.id],
  )
  // `others[0]` was third and is second since the deletion, so it belongs on the card. It drops
  // out of `items`, but `sum` stays the same.
  await fetchActiveFeaturedVotes()
  expect(shown(1)).toMatchObject({ items: { length: 2 }, totalVotes: sum, isPartial: true })
})

it('lists a vote without candidates, and none before it starts', async () => {
  // The candidates are only marked as deleted. Their rows remain, so the inner join on `all` still
  // finds the vote.
  await world.database.rows('update vote_item set deleted_at = now() where vote_id = 3')
  // Moves `visible_at` alone, so it is this condition that removes the vote.
  await world.database.rows(`update vote set visible_at = now() + interval '1 day' where id = 7`)
  const votes = await fetchActiveFeaturedVotes()
  expect(votes.some(({ id }) => id === 3)).toBe(true)
  expect(shown(3)).toMatchObject({ items: [], totalVotes: 0 })
  expect(votes.some(({ id }) => id === 7)).toBe(false)
})

it('ignores a stale response', async () => {
  const list = new QueryObserver(queryClient, asyncActiveFeaturedVotesProvider)
  const leave = list.subscribe(() => {})
  // The first load must be complete: TanStack Query cancels a running fetch for a newer one only
  // if the query already has data.
  await list.refetch()
  // The stub puts the real `fetch` back on its first call, so it holds just one response. `isHeld`
  // turns true once that response has arrived, with the old totals.
  const reach = fetch
  let isHeld = false
  let arrive = () => {}
  vi.stubGlobal('fetch', async (input: string, init?: RequestInit) => {
    vi.stubGlobal('fetch', reach)
    const response = await reach(input, init)
    isHeld = true
    await new Promise<void>((resolve) => (arrive = resolve))
    return response
  })
  const late = list.refetch()
  await expect.poll(() => isHeld).toBe(true)
  await world.database.rows('update vote_item set vote_total = 9000000 where id = 205')
  // Overtakes the held request and brings the new total into the cache before `arrive` releases
  // the old response.
  await list.refetch()
  arrive()
  await late
  // The overtaken refetch can settle before its own read has finished. The pause gives that read
  // time to overwrite the cache if nothing stopped it.
  await pause(50)
  expect(shown(2).items[0]?.id).toBe(205)
  leave()
})

/**
 * The ids are the positions in the list, from 0. The ends count from `Date.now()`, so fake timers
 * must be on before the call if exact waits matter.
 */
const endingIn = (...waits: number[]): readonly VoteModel[] =>
  waits.map((wait, id) => VoteModel.fromJson({ id, title: {}, stop_at: new Date(Date.now() + wait).toISOString() }))

// At 200 ms past the end the minimum of 5000 applies; at 60,000 ms the wait is as long as the
// overrun. Both are shorter than the 100,000 ms of the vote that still runs.
it.each([
  ['is over by a clock that is a little fast', -200, 5000],
  ['is over by a clock that is far too fast', -60_000, 60_000],
])('refetches for a vote that runs and %s', (_, end, wait) => {
  vi.useFakeTimers()
  expect(waitForFirstEnd(endingIn(100_000, end), Date.now())).toBe(wait)
})

it('refetches when the first vote ends, also if that is further away than the longest timer', async () => {
  vi.useFakeTimers()
  // Outside a browser TanStack Query does not refetch automatically.
  environmentManager.setIsServer(() => false)
  const day = 24 * 60 * 60 * 1000
  // The vote that ends first comes second, so taking the first entry would fail. Its 40 days
  // exceed the longest timer of about 24.8 days.
  const entries = endingIn(60 * day, 40 * day)
  const read = vi.fn(async () => entries)
  const leave = new QueryObserver(queryClient, { ...asyncActiveFeaturedVotesProvider, queryFn: read }).subscribe(
    () => {},
  )
  await vi.advanceTimersByTimeAsync(20 * day)
  expect(read).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(20 * day - 1)
  // Counted here instead of fixed, because a capped wait causes a read on the way. What matters is
  // that the last millisecond adds exactly one.
  const before = read.mock.calls.length
  await vi.advanceTimersByTimeAsync(1)
  expect(read).toHaveBeenCalledTimes(before + 1)
  leave()
})
