import { QueryClient } from '@tanstack/react-query'
import { expect, it } from 'vitest'

import { openTestBackend } from '#/backend/testing'
import { asyncBannerListProvider } from '#/features/banners'

import { asyncVoteDetailProvider } from '../detail/vote-detail'
import { asyncVoteListProvider } from '../lists/vote-list'
import { mediaListProvider } from '../media/videos'
import { asyncRewardListProvider } from '../rewards/rewards'
import { asyncActiveFeaturedVotesProvider } from './featured/featured-votes'

const { world } = await openTestBackend()

it('leaves out a row that cannot be read, and shows all others', async () => {
  const client = new QueryClient()
  const read = async () => {
    const votes = await client.fetchInfiniteQuery({ ...asyncVoteListProvider('active', 'all'), pages: 100 })
    const media = await client.fetchInfiniteQuery({ ...mediaListProvider, pages: 100 })
    const lists = {
      votes: votes.pages.flatMap((page) => page.votes),
      media: media.pages.flatMap(({ videos }) => videos),
      featured: (await client.fetchQuery(asyncActiveFeaturedVotesProvider)).map(({ vote }) => vote),
      rewards: await client.fetchQuery(asyncRewardListProvider),
      banners: await client.fetchQuery(asyncBannerListProvider('vote_home', null)),
    }
    client.clear()
    return Object.entries(lists).map(([name, rows]) => [name, rows.map(({ id }) => id)] as const)
  }
  const before = await read()
  const odd = new Map(before.map(([name, ids]) => [name, ids[1]!]))
  const spoil = (table: string, id: number | undefined) =>
    world.database.rows(`update ${table} set title = '"only a text"' where id = $1`, [id])
  await spoil('vote', odd.get('votes'))
  await spoil('vote', odd.get('featured'))
  await spoil('media', odd.get('media'))
  await spoil('reward', odd.get('rewards'))
  await spoil('banner', odd.get('banners'))

  const spoiltVotes = [odd.get('votes'), odd.get('featured')]
  for (const [name, ids] of await read()) {
    const gone = name === 'votes' || name === 'featured' ? spoiltVotes : [odd.get(name)]
    const rest = new Map(before).get(name)!.filter((id) => !gone.includes(id))
    expect(ids, name).toEqual(expect.arrayContaining(rest))
    for (const id of gone) expect(ids, name).not.toContain(id)
  }
})

it('shows a vote without the reward and the candidate that cannot be read', async () => {
  await world.database.rows(`update reward set title = '"only a text"' where id = 1`)
  await world.database.rows(`update artist set name = '"only a text"' where id = 2`)
  const vote = await new QueryClient().fetchQuery(asyncVoteDetailProvider(1))
  expect(vote?.reward).toEqual([])
  expect(vote?.voteItem?.map(({ artist }) => artist?.id)).toEqual(expect.arrayContaining([1, 3]))
  expect(vote?.voteItem?.some(({ artist }) => artist?.id === 2)).toBe(false)
})
