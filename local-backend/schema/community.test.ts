/*
 * Checks what the database lets readers and authors of posts, comments, likes, reports and boards
 * do. The requests go through three shared clients, two signed in and one not, while
 * `world.database` plays the operator or looks at tables directly. All tests share one world and
 * run in order, so rows and edits of one test are still there in the next. A refusal shows in two
 * ways: as an error status, or as a successful request that touched no row.
 */
import { expect, it } from 'vitest'

import { CommentModel } from '#/models/comment'

import { users } from '../seed/users'
import { clientOf, openTestWorld } from '../testing'

const world = await openTestWorld()
const [rich, poor, anonymous] = await Promise.all([
  clientOf(world, 'rich@fans.test'),
  clientOf(world, 'poor@fans.test'),
  clientOf(world),
])
/**
 * Names the foreign key to follow from a post to its author. The star asks for every column, so
 * private ones must come back as null rather than fail the request.
 */
const author = 'user_profiles!posts_user_id_fkey(*)'

it('exposes the name and image of an author, and nothing of an anonymous one', async () => {
  const read = async (id: string) => {
    const { data } = await poor.from('posts').select(`post_id,${author}`).eq('post_id', id).single()
    return data!.user_profiles as unknown
  }
  const { rich: user } = users
  // `poor` reads the post of `rich` here, so the private columns have to be empty even for a
  // signed-in user.
  expect(await read('post-3')).toMatchObject({
    id: user.id,
    nickname: user.nickname,
    avatar_url: user.avatar,
    email: null,
    birth_date: null,
    star_candy: null,
  })
  // For an anonymous post the whole embedded author is null, not just its name.
  expect(await read('post-5')).toBeNull()
  const { data } = await anonymous
    .from('comments')
    .select('user_profiles(nickname,email)')
    .eq('comment_id', 'comment-1')
  expect(data).toEqual([{ user_profiles: { nickname: user.nickname, email: null } }])
})

it('hides drafts from other users, but not the rows of deleted posts', async () => {
  const ids = ['post-10', 'post-11']
  const seen = async (client: typeof rich) =>
    (await client.from('posts').select('post_id').in('post_id', ids).order('post_id')).data!.map(
      ({ post_id }) => post_id,
    )
  // Only `rich` gets post-11, the draft. Both get post-10, because a deleted post keeps a readable
  // row.
  expect([await seen(rich), await seen(poor)]).toEqual([ids, ['post-10']])
})

it('lets only the author write, attach files and delete', async () => {
  const draft = { board_id: 'harin-covers', user_id: users.rich.id, title: 'a', content: [{ insert: '\n' }] }
  // `poor` is signed in but sends the user id of `rich`, so the insert fails on ownership and not
  // on a missing session.
  expect((await poor.from('posts').insert(draft)).status).toBe(403)
  const { data: post } = await rich.from('posts').insert(draft).select().single()
  const attachment = { post_id: post.post_id, file_name: 'a.txt', file_path: 'post/attachments/a.txt' }
  expect((await poor.from('post_attachments').insert(attachment)).status).toBe(403)
  expect((await rich.from('post_attachments').insert(attachment)).error).toBeNull()
  // A delete that finds no row it may touch is no error; it returns an empty list. The next line
  // shows that the post was still there, since its author then deletes exactly one row.
  expect((await poor.from('posts').delete().eq('post_id', post.post_id).select()).data).toEqual([])
  expect((await rich.from('posts').delete().eq('post_id', post.post_id).select()).data).toHaveLength(1)
})

it('lets only the author edit a comment, and limits its length', async () => {
  const change = (client: typeof rich, changes: object) =>
    client.from('comments').update(changes).eq('comment_id', 'comment-1').select('content')
  const content = { ko: '마지막에 웃는 것까지 완벽했어요.', en: 'Perfect to the last smile' }
  // The filter does not narrow the update to one comment, so the result proves that a broad update
  // reaches only the row of its author. It also gives comment-1 the text that the end of this test
  // compares with.
  expect((await rich.from('comments').update({ content }).neq('comment_id', '').select('user_id')).data).toEqual([
    { user_id: users.rich.id },
  ])
  // The same update fails differently for the two clients: a signed-in stranger matches no row and
  // gets an empty list, while a client without a session gets 401.
  for (const changes of [{ content: { en: 'spam' } }, { deleted_at: 'now' }]) {
    expect((await change(poor, changes)).data).toEqual([])
    expect((await change(anonymous, changes)).status).toBe(401)
  }
  expect((await change(rich, { content: { ko: '가'.repeat(1_000) } })).status).toBe(403)
  // The longest comment of the application, with translations.
  const longest = { ko: '가'.repeat(100), en: 'a'.repeat(250), ja: 'あ'.repeat(150) }
  // Both inserts carry the same 500 characters of text, 100 + 250 + 150, and differ only in the
  // locale. The 403 therefore comes from the locale of 1,000 letters, which must not serve as a
  // way around the limit on the text.
  for (const [locale, status] of [
    ['ko', 201],
    ['k'.repeat(1_000), 403],
  ] as const) {
    const comment = { post_id: 'post-2', user_id: users.rich.id, locale, content: longest }
    expect((await rich.from('comments').insert(comment)).status).toBe(status)
  }
  // One character more than 100 in the title is enough for a rejection.
  const post = { board_id: 'artist-1', user_id: users.rich.id, title: '가'.repeat(101), content: [] }
  expect((await rich.from('posts').insert(post)).status).toBe(403)
  // After all the rejected updates, comment-1 still has the text that its author stored first.
  const { data } = await anonymous.from('comments').select('content').eq('comment_id', 'comment-1').single()
  expect(data).toEqual({ content })
})

it('hides deleted text for good, and keeps it for the operators', async () => {
  const comment = { post_id: 'post-7', user_id: users.rich.id, locale: 'ko', content: { ko: '지울 말' } }
  const { data } = await rich.from('comments').insert(comment).select('comment_id').single()
  // A function, because each call has to build and send a request of its own.
  const remove = () => rich.from('comments').update({ deleted_at: 'now' }).eq('comment_id', data!.comment_id)
  // The request is repeated after a lost response, and another device stores a translation after the deletion.
  expect([(await remove()).error, (await remove()).error]).toEqual([null, null])
  // Tries to bring the comment back by sending its text and clearing `deleted_at`. The result is
  // not checked here; the read below shows that neither change took effect.
  await rich.from('comments').update({ content: comment.content, deleted_at: null }).eq('comment_id', data!.comment_id)
  await rich.from('posts').update({ deleted_at: 'now' }).eq('post_id', 'post-7')

  // Shared by the comment and its post: the text is gone for the author too, and the time of
  // deletion is still set.
  const deleted = { content: null, deleted_at: expect.any(String) }
  const read = await rich.from('comments').select('content,deleted_at,posts(title,content,deleted_at)').match(data!)
  expect(read.data).toEqual([{ ...deleted, posts: { ...deleted, title: null } }])
  // The attachments of a deleted post disappear with its text, and the next line shows that it
  // takes no new comments either.
  expect((await anonymous.from('post_attachments').select().eq('post_id', 'post-7')).data).toEqual([])
  expect((await poor.from('comments').insert({ ...comment, user_id: users.poor.id })).status).toBe(403)
  // Ids of comments and of posts share the column `id`, so one query finds both. The parameter is
  // a list within a list because `any($1)` takes a single array. Sorting by `kind` fixes the order
  // that the expectation relies on.
  const withheld = await world.database.rows(
    'select words from server.withheld_words where id = any($1) order by kind',
    [[data!.comment_id, 'post-7']],
  )
  expect(withheld).toMatchObject([
    { words: { content: comment.content } },
    { words: { title: '커버곡 목록 정리 (12월)' } },
  ])
})

it('counts comments, replies and likes when they are added and removed', async () => {
  // Reads three counters in one request: the likes and replies of comment-3, and the reply count
  // of the post it belongs to.
  const counts = async () => {
    const { data } = await anonymous
      .from('comments')
      .select('likes,replies,posts(reply_count)')
      .eq('comment_id', 'comment-3')
      .single<{ likes: number; replies: number; posts: { reply_count: number } }>()
    return [data!.likes, data!.replies, data!.posts.reply_count]
  }
  const [likes, replies, all] = (await counts()) as [number, number, number]
  const like = { comment_id: 'comment-3', user_id: users.poor.id }
  const reply = { post_id: 'post-1', parent_comment_id: 'comment-3', user_id: users.poor.id, content: { ko: '네' } }
  // The conflict target is the pair of comment and user, so one user has at most one like for a
  // comment. Sending `deleted_at: null` makes the like count even if a withdrawn row is already
  // there.
  await poor.from('comment_likes').upsert({ ...like, deleted_at: null }, { onConflict: 'comment_id,user_id' })
  const { data } = await poor.from('comments').insert(reply).select('comment_id').single()
  // One reply raises two counters, that of its parent comment and that of the post.
  expect(await counts()).toEqual([likes + 1, replies + 1, all + 1])
  // Likes and comments are withdrawn by setting a time, not by removing the row, so the counters
  // have to follow updates as well as inserts.
  const deletion = { deleted_at: new Date().toISOString() }
  await poor.from('comment_likes').update(deletion).match(like)
  await poor.from('comments').update(deletion).eq('comment_id', data!.comment_id)
  expect(await counts()).toEqual([likes, replies, all])
})

it('counts every like once, whether its row is inserted, updated, merged or deleted', async () => {
  const likes = async () => {
    const ids = ['comment-1', 'comment-2']
    const { data } = await anonymous.from('comments').select('likes').in('comment_id', ids).order('comment_id')
    return data!.map((comment) => comment.likes)
  }
  // Builds the like of `poor` for comment-1 or comment-2, which is also the filter that finds its
  // row.
  const like = (id: number) => ({ comment_id: `comment-${id}`, user_id: users.poor.id })
  const rows = () => poor.from('comment_likes')
  expect(await likes()).toEqual([5, 0])
  // The counts start at [5, 0]. The insert makes them [6, 0], moving the row to the other comment
  // makes them [5, 1], and the upsert meets the row that is already there, so it must leave [5,
  // 1]. The steps are functions because each depends on the one before.
  for (const step of [
    () => rows().insert(like(1)),
    () => rows().update(like(2)).match(like(1)),
    () => rows().upsert({ ...like(2), deleted_at: null }),
  ]) {
    expect((await step()).error).toBeNull()
  }
  expect(await likes()).toEqual([5, 1])
  // This removes the row itself, the fourth way in which a count can change, and returns to [5,
  // 0].
  await rows().delete().match(like(2))
  expect(await likes()).toEqual([5, 0])
})

it('lets authors delete the row of a post unless others have commented on it or reported it', async () => {
  const { rich: author, poor: other } = users
  const comment = (client: typeof rich, post_id: string, user_id: string) =>
    client.from('comments').insert({ comment_id: post_id, post_id, user_id })
  // Each key serves as the id of a post, and as that of its comment if there is one, so the cases
  // do not disturb each other.
  const reactions: Record<string, (post_id: string) => PromiseLike<unknown>> = {
    nothing: async () => {},
    'own-comment': (id) => comment(rich, id, author.id),
    comment: (id) => comment(poor, id, other.id),
    report: (post_id) => poor.from('post_reports').insert({ post_id, user_id: other.id, reason: '광고' }),
    'report-of-a-comment': async (id) => {
      // The comment is the author's own, which alone would not prevent the deletion, as
      // 'own-comment' shows. The 409 of this case therefore comes from the report.
      await comment(rich, id, author.id)
      await poor.from('comment_reports').insert({ comment_id: id, user_id: other.id, reason: '욕설' })
    },
  }
  const statuses: Record<string, number> = {}
  for (const [name, react] of Object.entries(reactions)) {
    const post = { post_id: name, board_id: 'artist-1', user_id: author.id, title: 'a', content: [] }
    await rich.from('posts').insert(post)
    await react(name)
    // The flag is set after the reactions, so turning a post into a temporary one must not free
    // its author to delete what others have answered or reported.
    await rich.from('posts').update({ is_temporary: true }).eq('post_id', name)
    statuses[name] = (await rich.from('posts').delete().eq('post_id', name)).status
  }
  expect(statuses).toEqual({ nothing: 204, 'own-comment': 204, comment: 409, report: 409, 'report-of-a-comment': 409 })

  // The id of a deleted post can be used again, with the new text.
  for (const title of ['old', 'new']) {
    // In the first pass this finds nothing. In the second it removes the row that was marked as
    // deleted, so that the insert can take the id. Were the mark or the withheld text to outlive
    // the row, the title read below would not be 'new'.
    await rich.from('posts').delete().eq('post_id', 'again')
    await rich.from('posts').insert({ post_id: 'again', user_id: author.id, title })
    if (title === 'old') await rich.from('posts').update({ deleted_at: 'now' }).eq('post_id', 'again')
  }
  expect((await poor.from('posts').select('title').eq('post_id', 'again')).data).toEqual([{ title: 'new' }])
})

it('hides the text of a comment that an admin has hidden, until it is shown again', async () => {
  const post = { user_id: users.rich.id, post_id: 'hidden', title: '글', content: [] }
  await rich.from('posts').insert(post)
  const content = { ko: '010-0000-0000' }
  const comment = { comment_id: 'hidden', post_id: 'hidden', user_id: users.poor.id, content }
  expect((await poor.from('comments').insert(comment)).error).toBeNull()
  // `poor` wrote the comment, so these reads show that hidden text is withheld even from its own
  // author.
  const read = async () => {
    const { data } = await poor.from('comments').select('content').eq('comment_id', 'hidden').single()
    return data!.content as unknown
  }
  // Sets one flag as an operator, past the rights of the clients, and returns what the author of
  // the comment then sees. The filter works for both tables because both have a `post_id`.
  const hide = async (table: string, column: string, isHidden: boolean) => {
    await world.database.rows(`update ${table} set ${column} = $1 where post_id = 'hidden'`, [isHidden])
    return read()
  }
  expect(await hide('comments', 'is_blinded_by_admin', true)).toBeNull()
  // A device that still shows the comment stores a translation.
  await poor
    .from('comments')
    .update({ content: { en: 'call me' } })
    .eq('comment_id', 'hidden')
  // The comment and its post are now both hidden. Showing the comment again on the next line is
  // not enough, since the post still hides it.
  expect([await read(), await hide('posts', 'is_hidden', true)]).toEqual([null, null])
  expect(await hide('comments', 'is_blinded_by_admin', false)).toBeNull()
  // Another user sends an id that is taken, also for a hidden post.
  await rich.from('posts').insert({ ...post, post_id: 'own' })
  // The second target below is a hidden post, because hiding sets text aside, and an insert that
  // is then ignored must not replace what was set aside for the existing comment.
  await world.database.rows("update posts set is_hidden = true where post_id = 'own'")
  for (const post_id of ['post-1', 'own']) {
    const planted = { comment_id: 'hidden', post_id, user_id: users.rich.id, content: { ko: '남의 입에 넣은 말' } }
    // With `ignoreDuplicates` a taken id is no error, and the row that holds it stays as it is.
    expect((await rich.from('comments').upsert(planted, { ignoreDuplicates: true })).error).toBeNull()
  }
  // Once both flags are off, the first text returns, neither the translation sent meanwhile nor
  // the text that `rich` sent under the same id.
  expect(await hide('posts', 'is_hidden', false)).toEqual(content)
})

it('accepts a reply only under the post of its parent comment', async () => {
  // comment-3 belongs to post-1, as the replies counted above show, so naming post-2 contradicts
  // the parent.
  const reply = { post_id: 'post-2', parent_comment_id: 'comment-3', user_id: users.poor.id }
  expect((await poor.from('comments').insert(reply)).status).toBe(409)
})

it('accepts one board request for each user, with names that are neither taken nor requested', async () => {
  // Returns the message of the error, or undefined when the request is accepted.
  const requestBoard = async (client: typeof rich, { id }: { id: string }, name: string) => {
    const { error } = await client
      .from('boards')
      .insert({ artist_id: 1, name: { ko: name }, status: 'pending', creator_id: id })
    return error?.message
  }
  const mika = await clientOf(world, 'mika@fans.test')
  expect(await requestBoard(poor, users.poor, 'Songs that Harin covered')).toBe('BOARD_EXISTS')
  // Two users ask for the same name at the same moment. Either may win, so the test only counts
  // that exactly one is told that the board exists.
  const errors = await Promise.all([
    requestBoard(poor, users.poor, '새 게시판'),
    requestBoard(mika, users.mika, '새 게시판'),
  ])
  expect(errors.filter((error) => error === 'BOARD_EXISTS')).toHaveLength(1)
  // The name is new, so this refusal is about the user and not about the name.
  expect(await requestBoard(rich, users.rich, '두 번째 요청')).toContain('one open request for each user')
  // Every name in a request blocks requests for the same name.
  const names = Object.fromEntries(Array.from({ length: 100 }, (_, at) => [`language ${at}`, `이름 ${at}`]))
  const admin = { artist_id: 1, name: { ko: '관리자' }, status: 'pending', creator_id: users.admin.id }
  const client = await clientOf(world, 'admin@fans.test')
  // Each change spoils one thing in an otherwise equal request: too many names, a name that is too
  // long, and a position chosen by the user.
  for (const changes of [{ name: names }, { name: { ko: '가'.repeat(2_000) } }, { order: -999 }]) {
    expect((await client.from('boards').insert({ ...admin, ...changes })).status).toBe(403)
  }
  // Open requests and the messages sent with them stay out of sight for visitors.
  const read = await anonymous
    .from('boards')
    .select('status,request_message')
    .or('status.eq.pending,request_message.neq.""')
  expect(read.data).toEqual([])
})

it('rejects ids that fit no URL, and floods of comments, reports and likes', async () => {
  const own = { user_id: users.mika.id, content: { ko: '안녕' } }
  const mika = await clientOf(world, 'mika@fans.test')
  // The first id has characters that would need escaping, the second is merely too long.
  for (const id of ['a")', 'a'.repeat(100)]) {
    expect((await mika.from('posts').insert({ user_id: own.user_id, post_id: id, title: 'a' })).status).toBe(400)
    expect((await mika.from('comments').insert({ ...own, post_id: 'post-2', comment_id: id })).status).toBe(400)
  }
  const insert = async (count: number) =>
    (await mika.from('comments').insert(Array.from({ length: count }, () => ({ ...own, post_id: 'post-2' })))).status
  // All 31 rows arrive in one request and are refused together. None of them uses up the limit,
  // since 30 single inserts succeed afterwards.
  expect(await insert(31)).toBe(429)
  // The 40 requests run side by side, so the limit has to hold even when many inserts are counted
  // at once: 30 succeed and 10 do not.
  const statuses = await Promise.all(Array.from({ length: 40 }, () => insert(1)))
  expect(statuses.filter((status) => status === 201)).toHaveLength(30)
  // Likes and reports need existing comments, so the test borrows ids that anyone can read. It
  // sends them in one request for each table.
  const { data: comments } = await anonymous.from('comments').select('comment_id').limit(101)
  const likes = comments!.map((comment) => ({ ...comment, user_id: users.poor.id }))
  const reports = likes.slice(0, 31).map((like) => ({ ...like, reason: '광고' }))
  expect((await poor.from('comment_reports').insert(reports)).status).toBe(429)
  expect((await poor.from('comment_likes').upsert(likes)).status).toBe(429)
})

it('stores no comment that readers cannot parse, whatever its author sends', async () => {
  const own = { comment_id: 'times', post_id: 'post-4', user_id: users.poor.id }
  // A list, a number and a translation that is itself a list are valid JSON, but not a text for
  // each language.
  for (const content of [[1], 5, { ko: [1] }]) {
    expect((await poor.from('comments').insert({ ...own, content })).status).toBe(403)
  }
  expect((await poor.from('comments').insert({ ...own, content: { ko: '안녕' } })).error).toBeNull()
  // Parses with the model of the application, so a value that it cannot read fails the test. The
  // profile is included because its author can write times there too.
  const read = async () => {
    const { data } = await anonymous.from('comments').select('*,user_profiles(*)').eq('comment_id', 'times').single()
    return CommentModel.fromJson(data)
  }
  // PostgreSQL accepts both as timestamps, but a JavaScript `Date` cannot parse them. The updates
  // report no error, yet what readers get must still parse.
  for (const time of ['infinity', '0044-03-15 BC']) {
    const results = [
      await poor.from('comments').update({ updated_at: time, deleted_at: null }).eq('comment_id', 'times'),
      await poor.from('user_profiles').update({ updated_at: time }).eq('id', users.poor.id),
    ]
    expect(results.map(({ error }) => error)).toEqual([null, null])
    expect(await read()).toMatchObject({ content: { ko: '안녕' }, deletedAt: null })
  }
  // The comment must count as deleted although the time sent is no usable date.
  await poor.from('comments').update({ deleted_at: 'infinity' }).eq('comment_id', 'times')
  expect((await read()).deletedAt).not.toBeNull()
})

it('keeps the text of a comment that an admin hides, also if its id had another text before', async () => {
  const post = { user_id: users.mika.id, title: '글', content: [] }
  const mika = await clientOf(world, 'mika@fans.test')
  const hide = (id: string) =>
    world.database.rows('update comments set is_blinded_by_admin = true where comment_id = $1', [id])
  // Ignores duplicates, so a second call with a taken id reports success and changes nothing.
  const comment = (id: string, post_id: string, text: string) =>
    mika
      .from('comments')
      .upsert({ comment_id: id, post_id, user_id: post.user_id, content: { ko: text } }, { ignoreDuplicates: true })
  await mika.from('posts').insert([
    { ...post, post_id: 'deleted' },
    { ...post, post_id: 'hidden-post' },
  ])
  await world.database.rows("update posts set is_hidden = true where post_id = 'hidden-post'")
  // Removes the comments of the flood test, which left `mika` at the limit.
  await world.database.rows('delete from comments where user_id = $1', [post.user_id])

  // The id 'reused' first belongs to a harmless comment, whose text is withheld when it is
  // deleted. Deleting the post frees the id for the abusive comment, and hiding that one must
  // replace the older withheld text.
  await comment('reused', 'deleted', 'harmless')
  await mika.from('comments').update({ deleted_at: 'now' }).eq('comment_id', 'reused')
  await mika.from('posts').delete().eq('post_id', 'deleted')
  await comment('reused', 'post-1', 'abuse')
  await comment('planted', 'post-1', 'abuse')
  // The reverse case: the abusive comment exists first, and a harmless one is sent with its id to
  // a hidden post. It must not be taken for the text of the existing comment.
  await comment('planted', 'hidden-post', 'harmless')
  await hide('reused')
  await hide('planted')
  const withheld =
    "select words #>> '{content, ko}' as text from server.withheld_words where id in ('reused', 'planted')"
  // Both rows are equal, so the query needs no order.
  expect(await world.database.rows(withheld)).toEqual([{ text: 'abuse' }, { text: 'abuse' }])
})

it('does not wait for a locked post when it counts a view', async () => {
  // The update changes nothing but locks the row until the callback ends. A view counter that
  // waited for the lock would never return, because the transaction in turn waits for the
  // callback.
  await world.database.transaction(async (author) => {
    await author.rows("update posts set title = title where post_id = 'post-1'")
    expect((await anonymous.rpc('increment_view_count', { post_id_param: 'post-1' })).error).toBeNull()
  })
  const count = async () =>
    (await anonymous.from('posts').select('view_count').eq('post_id', 'post-1').single()).data!.view_count as number
  // Read after the transaction, so the test does not depend on whether the view during the lock
  // was counted. Without a lock, a view must add exactly one.
  const before = await count()
  await anonymous.rpc('increment_view_count', { post_id_param: 'post-1' })
  expect(await count()).toBe(before + 1)
})
