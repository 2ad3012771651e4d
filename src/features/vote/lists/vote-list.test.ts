/*
 * Reads whole lists through the vote list provider on a test backend and compares them with rows
 * selected directly from its database. Each read uses a query client of its own for the pages,
 * while the candidates land in the app's shared client, where the tests look them up by vote.
 */
import { QueryClient } from '@tanstack/react-query'
import { expect, it } from 'vitest'

import { queryClient } from '#/backend/query-client'
import { openTestBackend, signInAs } from '#/backend/testing'
import type { VoteStatus } from '#/models/vote'

import { asyncVoteItemListProvider } from '../candidate/vote-items'
import { asyncVoteListProvider } from './vote-list'

const { world } = await openTestBackend()

/** Returns the whole list, as after scrolling to the end. */
async function readAll(status: VoteStatus, area: string) {
  const provider = asyncVoteListProvider(status, area)
  // A new client has an empty cache, so each read starts at the first page. Loading stops at the
  // last page even if there are fewer than 100. `select` does not run here, which is why the pages
  // still have `rows`.
  const { pages } = await new QueryClient().fetchInfiniteQuery({ ...provider, pages: 100 })
  return { pages, votes: pages.flatMap(({ rows }) => rows) }
}

const onCard = (voteId: number) => queryClient.getQueryData(asyncVoteItemListProvider(voteId).queryKey)?.items ?? []

/**
 * These mirror the filters of the provider. Ended votes are not checked for `visible_at` there
 * either.
 */
const states = {
  active: 'start_at < now() and stop_at > now() and visible_at < now()',
  end: 'stop_at < now()',
  upcoming: 'start_at > now() and visible_at < now()',
}

it.each(
  ['all', 'kpop', 'musical', 'pic-chart', 'spotlight'].flatMap((area) =>
    (['active', 'end', 'upcoming'] as const).map((status) => ({ area, status })),
  ),
)('shows each vote of $area once, also those that $status in the same minute', async ({ area, status }) => {
  const there = await world.database.rows<{ id: string }>(
    `select id from vote where ${states[status]} and deleted_at is null and ($1 = 'all' or areas @> array[$1])`,
    [area],
  )
  const { pages, votes } = await readAll(status, area)
  // With a single page the cursor would go untested, and votes that share a minute could get lost
  // or repeated at a page border.
  expect(pages.length).toBeGreaterThan(1)
  expect(votes.map(({ id }) => id).toSorted((a, b) => a - b)).toEqual(
    there.map(({ id }) => Number(id)).toSorted((a, b) => a - b),
  )
})

it('leaves out deleted candidates, and fetches all candidates of an upcoming vote', async () => {
  const [best] = await world.database.rows<{ id: string }>(
    'select id from vote_item where vote_id = 1 order by vote_total desc nulls last limit 1',
  )
  await world.database.rows('update vote_item set deleted_at = now() where id = $1', [best?.id])
  await readAll('active', 'all')
  const leaders = onCard(1)
  expect(leaders).toHaveLength(3)
  expect(leaders.map(({ id }) => id)).not.toContain(Number(best?.id))

  for (const status of ['activeAndUpcoming', 'debug'] as const) {
    await readAll(status, 'all')
    // Both statuses fetch all candidates, yet vote 1 has started and keeps three leaders, while
    // the upcoming vote 21 gets all six.
    expect([1, 21].map((voteId) => onCard(voteId).length)).toEqual([3, 6])
  }
})

it('shows admins votes that are not public yet', async () => {
  const isListed = async () => (await readAll('debug', 'all')).votes.some(({ id }) => id === 24)
  expect(await isListed()).toBe(false)
  await signInAs('admin@fans.test')
  expect(await isListed()).toBe(true)
})
