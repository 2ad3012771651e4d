/*
 * Runs the comment and post queries and the comment actions against a test backend, then compares
 * what the query cache shows with what the database holds. Tests put rows straight into the
 * database through `world`, make requests fail through `network`, and read the list again through
 * the helpers of `watchComments`. Backend, signed-in user and query client are shared by the whole
 * file, so rows that one test adds are still there for the next. A network fault must be switched
 * off again before the steps that need a working connection.
 */
import { InfiniteQueryObserver, QueryObserver } from '@tanstack/react-query'
import { beforeAll, expect, test } from 'vitest'

import { queryClient } from '#/backend'
import { openTestBackend, signInAs } from '#/backend/testing'
import type { CommentModel } from '#/models/comment'

import { users } from '../../../../local-backend/seed/users'
import { myComments } from '../mine/own-lists'
import { postProvider } from '../post/post'
import { postsByBoardProvider } from '../posts/posts'
import { deleteComment, likeComment, postComment, reportComment } from './comment-actions'
import { commentsProvider } from './comments'
import { translationProvider } from './translation'

const { world, network } = await openTestBackend()

let userId: string
// Has to run before any list is watched: `commentsProvider` takes the current user as its default
// reader and puts the id into the query key.
beforeAll(async () => {
  userId = await signInAs('rich@fans.test')
})

/** Subscribes to the comments of a post, as its comment sheet does. */
async function watchComments(postId: string) {
  const observer = new InfiniteQueryObserver(queryClient, commentsProvider(postId))
  // An observer starts to fetch once it has a subscriber. The listener can be empty because the
  // helpers read the current result whenever they are called.
  observer.subscribe(() => {})
  await expect.poll(() => observer.getCurrentResult().isSuccess).toBe(true)
  // `flattenReplies` has already turned each page into a flat array of comments and replies, so
  // one `flat()` joins the pages into a single list in display order.
  const all = (): readonly CommentModel[] => observer.getCurrentResult().data!.pages.flat()
  // The `!` only satisfies the type checker. An unknown id gives `undefined`, which is how a test
  // sees that a comment has left the list.
  const find = (id: string) => all().find(({ commentId }) => commentId === id)!
  const scrollToEnd = async () => {
    // One page at a time, since whether there is a next page is known only after the last one has
    // arrived.
    while (observer.getCurrentResult().hasNextPage) await observer.fetchNextPage()
  }
  return { all, find, scrollToEnd }
}

test('a list of hundreds of comments loads up to the last one, without blocked authors', async () => {
  const blocked = users.longtime.id
  // All 25 comments have the same `created_at`, so the date alone cannot tell them apart where one
  // page ends and the next begins.
  await world.database.rows(`
    insert into comments (post_id, user_id, content, created_at)
    select 'post-9', '${userId}', '{"ko": "동시에"}', '2026-01-01' from generate_series(1, 25)`)
  await world.database.rows('insert into user_blocks (user_id, blocked_user_id) values ($1, $2)', [userId, blocked])
  // Adds two replies to one of the 25 comments, one by the blocked author and one by another user.
  // Only the second may show up, which checks the filter in `withReplies` as well as the one for
  // top-level comments.
  await world.database.rows(`
    insert into comments (post_id, parent_comment_id, user_id, content)
    select 'post-9', comment_id, author, '{"ko": "답글"}'
    from (select comment_id from comments where post_id = 'post-9' and user_id = '${userId}' limit 1) one,
      unnest(array['${blocked}', '${users.poor.id}']::uuid[]) author`)
  const { all, scrollToEnd } = await watchComments('post-9')
  await scrollToEnd()
  // 426 is the 25 comments, the one visible reply and 400 that the post had before. Distinct ids
  // are counted so that a row loaded twice cannot make up for a skipped one.
  expect(new Set(all().map(({ commentId }) => commentId)).size).toBe(426)
  expect(all().some((comment) => comment.userId === blocked)).toBe(false)
})

test('texts of older versions are parsed, and an invalid comment is skipped, also if it is the only one', async () => {
  // `odd` and `alone` have an array as content, which is invalid. `old` is a bare string, which
  // `commentFromRow` files under its locale as `{ ko: '말' }`. The dates in 2030 bring `old` to the
  // top of the user's own list, which is checked last.
  await world.database.rows(`
    insert into posts (post_id, board_id, user_id, content) values
      ('plain', 'artist-1', '${userId}', '"Plain words"'), ('wrapped', 'artist-1', '${userId}', '{"ops": [{"insert": "Hi"}]}'),
      ('broken', 'artist-1', '${userId}', '{"ops": 5}');
    insert into comments (comment_id, post_id, user_id, locale, content, created_at) values
      ('odd', 'plain', '${userId}', 'ko', '[1]', '2030-01-01'), ('old', 'plain', '${userId}', 'ko', '"말"', '2030-01-01'),
      ('alone', 'wrapped', '${userId}', 'ko', '[1]', '2020-01-01')`)
  const contents = ['plain', 'wrapped', 'broken'].map(
    async (id) => (await queryClient.fetchQuery(postProvider(id)))?.content,
  )
  // A post with unreadable content is kept with `null` as its content, whereas an invalid comment
  // is left out entirely.
  expect(await Promise.all(contents)).toEqual([[{ insert: 'Plain words' }], [{ insert: 'Hi' }], null])
  const parsed = [{ commentId: 'old', content: { ko: '말' } }]
  expect((await watchComments('plain')).all()).toMatchObject(parsed)
  expect((await watchComments('wrapped')).all()).toEqual([])
  const mine = await queryClient.fetchInfiniteQuery(myComments())
  expect(mine.pages[0]!.rows.slice(0, 1)).toMatchObject(parsed)
})

test('a changed comment is updated at once, a retry stores it once, and a failed like is rolled back', async () => {
  const { all, find, scrollToEnd } = await watchComments('post-1')
  await scrollToEnd()
  const before = all().length

  const values = { userId, parentId: 'comment-3', locale: 'ko', text: '저도 봤어요' }
  const comment = { commentId: 'new', postId: 'post-1', ...values }
  network.losesAnswerOf = 'comments?'
  await expect(postComment(comment)).rejects.toThrow()
  delete network.losesAnswerOf
  // If the first attempt was stored, this brings the comment into the list before the retry. The
  // retry then must add neither a second row nor a second entry.
  await queryClient.refetchQueries(commentsProvider('post-1'))
  await scrollToEnd()
  await postComment(comment)
  // The backend rejects a comment in the name of another user.
  await expect(postComment({ ...comment, commentId: 'other', userId: users.longtime.id })).rejects.toThrow()
  expect(all().length).toBe(before + 1)
  // Replies are fetched newest first and placed right behind their parent, so the new one comes
  // directly after `comment-3`, before any older replies.
  expect(all()[all().indexOf(find('comment-3')) + 1]).toMatchObject({
    commentId: 'new',
    user: { nickname: '하루한곡' },
  })

  // Taken before the first like. With 4 likes, the like makes 5; the failed unlike must return to
  // 5 and leave the comment liked, not end at 4.
  const { likes } = find('comment-2')
  await likeComment(find('comment-2'), true)
  network.isCut = true
  await expect(likeComment(find('comment-2'), false)).rejects.toThrow()
  network.isCut = false
  expect(find('comment-2')).toMatchObject({ likes: likes + 1, isLikedByMe: true })

  // The backend rejects storing it with another user's comment.
  const translation = await queryClient.fetchQuery(translationProvider(find('comment-3'), 'ko'))
  // `store` runs without being awaited and logs its errors instead of throwing them, so the
  // rejected update does not keep the reader from getting the translation.
  expect(translation.text).toBe('[ko] Voted from Lisbon!')

  await reportComment(find('comment-4'), '기타', false)
  await deleteComment(find('new'))
  // Both comments stay in the list: a reported one is marked, and a deleted one gets a deletion
  // date.
  expect([find('comment-4').isReportedByMe, find('new').deletedAt]).toEqual([true, expect.anything()])
  await expect(deleteComment(find('comment-4'))).rejects.toThrow()

  // Replies of a blocked author disappear, too.
  await world.database.rows(`insert into comments (comment_id, post_id, parent_comment_id, user_id, content)
    values ('rude', 'post-1', '${all()[0]!.commentId}', '${users.poor.id}', '{"ko": "흥"}')`)
  // The row went into the database behind the cache's back, so the list has to be refetched before
  // `find` can return it.
  await queryClient.refetchQueries(commentsProvider('post-1'))
  await reportComment(find('rude'), '기타', true)
  expect(find('rude')).toBeUndefined()
})

test('posting a comment also shows new ones of other users, and posting a reply keeps all loaded pages', async () => {
  const { all, find, scrollToEnd } = await watchComments('post-1')
  await scrollToEnd()
  // The end of the last loaded page. If posting a reply cut the list back to its first page, this
  // comment would be gone.
  const last = all().at(-1)!.commentId
  const addComment = (id: string) =>
    world.database.rows(`insert into comments (comment_id, post_id, user_id, content)
      values ('${id}', 'post-1', '${users.mika.id}', '{"ko": "저도요"}')`)
  const values = { postId: 'post-1', userId, locale: 'ko', text: '그렇죠' }
  await addComment('other-1')
  await postComment({ ...values, commentId: 'reply', parentId: 'comment-2' })
  // Nothing tells the cache about this row, so it can appear only through a refetch. That may
  // still be running when `postComment` resolves, hence the polling.
  await expect.poll(() => find('other-1')).toBeTruthy()
  expect(find(last)).toBeTruthy()
  await addComment('other-2')
  await postComment({ ...values, commentId: 'more', parentId: null })
  await expect.poll(() => find('other-2')).toBeTruthy()
  expect(find('more')).toBeTruthy()
})

test('lists, page and backend agree on the counts of a post, and signing in on its page counts no second view', async () => {
  const list = new QueryObserver(queryClient, postsByBoardProvider('artist-1'))
  const page = new QueryObserver(queryClient, postProvider('post-2', null))
  network.losesAnswerOf = 'increment_view_count'
  const stops: (() => void)[] = []
  // One after the other, so the list is already loaded when the page opens and its view count has
  // to be brought up to date.
  for (const observer of [list, page]) {
    stops.push(observer.subscribe(() => {}))
    await expect.poll(() => observer.getCurrentResult().isSuccess).toBe(true)
  }
  const listed = () => list.getCurrentResult().data!.find(({ postId }) => postId === 'post-2')!
  const { viewCount, replyCount } = page.getCurrentResult().data!
  expect(listed()).toMatchObject({ viewCount, replyCount })
  const stored = async () =>
    (await world.database.rows(`select view_count, reply_count from posts where post_id = 'post-2'`))[0]
  await expect.poll(stored).toEqual({ view_count: viewCount, reply_count: replyCount })
  delete network.losesAnswerOf
  // Another reader id than the `null` above, as after signing in. The view count must stay the
  // same.
  expect(await queryClient.fetchQuery(postProvider('post-2', userId))).toMatchObject({ viewCount })

  const { find } = await watchComments('post-2')
  const values = { postId: 'post-2', userId, locale: 'ko', text: '저도요' }
  const first = { ...values, commentId: 'first', parentId: null }
  network.losesAnswerOf = 'comments?'
  await expect(postComment(first)).rejects.toThrow()
  delete network.losesAnswerOf
  await page.refetch()
  await postComment(first)
  // Waits for running fetches, so that a late result cannot replace the counts that the next steps
  // change.
  await expect.poll(() => queryClient.isFetching()).toBe(0)
  await postComment({ ...values, commentId: 'second', parentId: 'first' })
  // The retried comment counts once and its reply once: with 4 replies at the start, both places
  // show 6. Deleting the reply makes it 5, in the database too.
  expect([listed().replyCount, page.getCurrentResult().data!.replyCount]).toEqual([replyCount! + 2, replyCount! + 2])
  await deleteComment(find('second'))
  expect([listed().replyCount, find('first').replies]).toEqual([replyCount! + 1, 0])
  expect(await stored()).toEqual({ view_count: viewCount, reply_count: replyCount! + 1 })
  for (const stop of stops) stop()
})

test('a comment under a hidden post has no text and counts as hidden', async () => {
  await world.database.rows(`
    insert into posts (post_id, board_id, user_id, is_hidden) values ('hidden', 'artist-1', '${users.poor.id}', true);
    insert into comments (comment_id, post_id, user_id, content, created_at)
      values ('hidden', 'hidden', '${userId}', '{"ko": "말"}', '2040-01-01')`)
  const mine = await queryClient.fetchInfiniteQuery(myComments(userId))
  // The row was stored with a text and without the flag. A comment with neither text nor deletion
  // date is what `commentFromRow` treats as hidden.
  expect(mine.pages[0]!.rows[0]).toMatchObject({ commentId: 'hidden', content: null, isBlindedByAdmin: true })
})
