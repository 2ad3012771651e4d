/*
 * Checks that a row with unreadable content costs only itself, both in whole lists and inside a
 * single vote. The tests break rows directly in the database and then read through the same query
 * options as the app. Each read uses a new `QueryClient`, because a filled cache could answer with
 * the rows from before the change.
 */
import { QueryClient } from '@tanstack/react-query'
import { expect, it } from 'vitest'

import { openTestBackend } from '#/backend/testing'
import { asyncBannerListProvider } from '#/features/banners'

import { asyncVoteItemListProvider } from '../candidate/vote-items'
import { asyncVoteListProvider } from '../lists/vote-list'
import { mediaListProvider } from '../media/video-list'
import { asyncRewardListProvider } from '../rewards/rewards'
import { asyncVoteDetailProvider } from '../vote-detail'
import { asyncActiveFeaturedVotesProvider } from './featured/featured-votes'

const { world } = await openTestBackend()

it('skips an invalid row and shows all others', async () => {
  async function readLists() {
    const client = new QueryClient()
    // `pages` is an upper limit: fetching stops earlier when there is no next page. The first
    // broken row is thus looked for in the full list.
    const votes = await client.fetchInfiniteQuery({ ...asyncVoteListProvider('active', 'all'), pages: 100 })
    const media = await client.fetchInfiniteQuery({ ...mediaListProvider, pages: 100 })
    return [
      { table: 'vote', rows: votes.pages.flatMap((page) => page.rows) },
      { table: 'vote', rows: await client.fetchQuery(asyncActiveFeaturedVotesProvider) },
      { table: 'media', rows: media.pages.flatMap((page) => page.rows) },
      { table: 'reward', rows: await client.fetchQuery(asyncRewardListProvider) },
      { table: 'banner', rows: await client.fetchQuery(asyncBannerListProvider('vote_home', null)) },
    ]
  }
  const before = await readLists()
  for (const { table, rows } of before) {
    // The value is valid JSON, but a plain string in place of an object. The table's name cannot
    // be an SQL parameter, so it is put into the text; it comes from the literals above.
    await world.database.rows(`update ${table} set title = '"only a text"' where id = $1`, [rows[0]?.id])
  }
  const after = await readLists()
  // Every list must lose exactly one row, for example 10 become 9. An empty list would fail, as -1
  // is expected. Both vote lists need the same first vote: two different broken votes could cost
  // one list two rows.
  expect(after.map(({ rows }) => rows.length)).toEqual(before.map(({ rows }) => rows.length - 1))
})

it('shows a vote without its invalid reward and candidate', async () => {
  await world.database.rows(`update reward set title = '"only a text"' where id = 5`)
  await world.database.rows(`update artist set name = '"only a text"' where id = 26`)
  const client = new QueryClient()
  // Expects an empty list, not undefined, so the vote itself must still be found.
  expect((await client.fetchQuery(asyncVoteDetailProvider(6)))?.reward).toEqual([])
  const { items } = await client.fetchQuery(asyncVoteItemListProvider(6))
  // Compares sets, so the order of the candidates does not matter here.
  expect(new Set(items.map(({ artist }) => artist?.id))).toEqual(new Set([25, 27, 28, 29]))
})
