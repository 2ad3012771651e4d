/*
 * Runs the post lists, the post page, the scraps and the search against a test backend with a real
 * query client. The tests change rows directly in the database or through the app's own actions,
 * and then compare what the cached queries show. Backend and query client are shared, so rows and
 * sign-ins of one test remain for the next.
 */
import { InfiniteQueryObserver, QueryObserver } from '@tanstack/react-query'
import { expect, test } from 'vitest'

import { queryClient } from '#/backend'
import { openTestBackend, signInAs } from '#/backend/testing'

import { myScraps } from '../mine/own-lists'
import { postProvider } from '../post/post'
import { searchPostsByTitle } from '../search/post-search'
import { deletePost, reportPost } from './post-actions'
import { postsByArtistProvider, postsByBoardProvider } from './posts'

const { world, network } = await openTestBackend()

/** Servers reject longer URLs. */
const expectShortUrls = () => expect(Math.max(...network.requests.map((request) => request.length))).toBeLessThan(8_000)

test('the first list requests its posts without waiting for the blocked users', async () => {
  await signInAs('rich@fans.test')
  // No answer arrives now. If the posts waited for the blocked users, their request would never
  // appear in `network.requests`.
  network.isCut = true
  await expect(queryClient.fetchQuery(postsByArtistProvider(1))).rejects.toThrow()
  // The network is shared with the following tests, so it must be restored.
  network.isCut = false
  const isRequested = (table: string) => network.requests.some((request) => request.includes(`/rest/v1/${table}?`))
  expect([isRequested('user_blocks'), isRequested('posts')]).toEqual([true, true])
})

test('a reported, blocked or deleted post disappears from all lists at once, also after a refetch', async () => {
  const userId = await signInAs('rich@fans.test')
  const lists = [postsByArtistProvider(1), postsByBoardProvider('artist-1')].map(
    (provider) => new QueryObserver(queryClient, provider),
  )
  // Subscribing makes the observers fetch, and keeps the lists active so that later changes reach
  // them.
  const unsubscribe = lists.map((list) => list.subscribe(() => {}))
  const shown = () => lists.map((list) => list.getCurrentResult().data?.map(({ postId }) => postId) ?? [])
  const first = () => lists[0]!.getCurrentResult().data!.find(({ postId }) => postId === 'post-1')!
  // Ten is the default limit, so both lists are full at the start.
  await expect.poll(() => shown().map((ids) => ids.length)).toEqual([10, 10])
  // A draft.
  expect(shown().flat()).not.toContain('post-11')

  // A user who was unblocked can be blocked again.
  const author = first().userId!
  await world.database.rows('insert into user_blocks values ($1, $2, now(), now())', [userId, author])
  network.losesAnswerOf = 'post_reports'
  // The report fails for the user, who then sends it again. `first()` still finds the post,
  // because `reportPost` removes it only after `sendReport` has succeeded.
  await expect(reportPost(first(), '기타', true)).rejects.toThrow()
  delete network.losesAnswerOf
  await reportPost(first(), '기타', true)
  // Checks all posts of the author, not just the reported one, because the report also blocks the
  // author.
  const others = () =>
    lists.every((list) => list.getCurrentResult().data!.every(({ userId: writer }) => writer !== author))
  expect(others()).toBe(true)
  await deletePost('post-3')
  expect(shown().flat()).not.toContain('post-3')
  // The refetch fills the artist's list up to 10 again, while the board has only 9 posts left to
  // show.
  await expect.poll(() => shown().map((ids) => ids.length)).toEqual([10, 9])
  expect([others(), shown().flat().includes('post-3')]).toEqual([true, false])
  // This user may not delete the post. The update then changes no row, and `single` turns that
  // into a rejection.
  await expect(deletePost('post-2')).rejects.toThrow()
  // Opening a post that its author has deleted removes it from the lists.
  await world.database.rows(`update posts set deleted_at = now() where post_id = 'post-2'`)
  // A deleted post is returned, not null, so that its page can say what happened.
  expect(await queryClient.fetchQuery(postProvider('post-2'))).toMatchObject({ deletedAt: expect.anything() })
  expect(shown().flat()).not.toContain('post-2')
  for (const stop of unsubscribe) stop()

  // The user's scraps leave out such posts, too.
  await world.database.rows(`insert into post_scraps (post_id, user_id) select id, '${userId}' from
    unnest(array['post-1', 'post-3', 'post-8', 'post-9']) id`)
  const scraps = await queryClient.fetchInfiniteQuery(myScraps())
  // Of the four scraps just inserted only post-9 is left. The other result, post-6, was a scrap
  // before.
  expect(scraps.pages.flatMap(({ rows }) => rows.map(({ postId }) => postId))).toEqual(['post-9', 'post-6'])
})

test('a list is full, and its URLs are short, for a user who has blocked hundreds of authors', async () => {
  const userId = await signInAs('longtime@fans.test')
  // 400 ids of 36 characters are 14,400 characters, too many for one URL. The blocked authors'
  // posts are dated a day ahead and so come before the 12 quiet ones. Removing them only after
  // fetching the newest ten would leave the list empty.
  await world.database.rows(`
    insert into auth.users (id) select gen_random_uuid() from generate_series(1, 400);
    insert into user_blocks select '${userId}', id, now() - row_number() over () * interval '1 day' from user_profiles
      where nickname is null order by id;
    insert into posts (board_id, user_id, title, created_at)
      select 'artist-2', blocked_user_id, 'loud', now() + interval '1 day' from user_blocks where user_id = '${userId}';
    insert into posts (board_id, user_id, title) select 'artist-2', '${userId}', 'quiet' from generate_series(1, 12)`)
  const newest = await queryClient.fetchQuery(postsByBoardProvider('artist-2'))
  expect(newest.map(({ title }) => title)).toEqual(Array(10).fill('quiet'))
  expectShortUrls()
})

test('the search finds all posts, also after a title that is too long for a URL', async () => {
  // Each odd title has 900 Korean syllables. A syllable takes 3 bytes in UTF-8 and 9 characters
  // when percent-encoded, so such a title alone needs 8,100 characters in a URL. The index keeps
  // the titles distinct.
  const titles = Array.from({ length: 25 }, (_, index) => `찾기 ${index % 2 ? '가'.repeat(900) : ''}${index}`)
  await world.database.rows(
    `insert into posts (board_id, user_id, title)
    select 'artist-1', id, title from unnest($1::text[]) title, (select id from user_profiles limit 1) author`,
    [titles],
  )
  const found = new InfiniteQueryObserver(queryClient, searchPostsByTitle('찾기'))
  const stop = found.subscribe(() => {})
  await expect.poll(() => found.getCurrentResult().isSuccess).toBe(true)
  // Pages are loaded one after the other, since each one depends on where the previous one ended.
  while (found.getCurrentResult().hasNextPage) await found.fetchNextPage()
  const shown = found.getCurrentResult().data!.pages.flat()
  // The length reveals posts that appear twice, the set reveals posts that were skipped.
  expect([shown.length, new Set(shown.map(({ title }) => title))]).toEqual([titles.length, new Set(titles)])
  expectShortUrls()
  stop()
})
