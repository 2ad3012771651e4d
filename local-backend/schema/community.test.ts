import { expect, it } from 'vitest'

import { people } from '../seed/people'
import { clientOf, openTestWorld } from '../testing'

const world = await openTestWorld()
const [rich, poor, nobody] = await Promise.all([
  clientOf(world, 'rich@fans.test'),
  clientOf(world, 'poor@fans.test'),
  clientOf(world),
])
const author = 'user_profiles!posts_user_id_fkey(*)'

it('shows of an author the name and the picture, of an anonymous one nothing', async () => {
  const read = async (id: string) => {
    const { data } = await poor.from('posts').select(`post_id,${author}`).eq('post_id', id).single()
    return data!.user_profiles as unknown
  }
  const { rich: person } = people
  expect(await read('post-3')).toMatchObject({
    id: person.id,
    nickname: person.nickname,
    avatar_url: person.avatar,
    email: null,
    birth_date: null,
    star_candy: null,
  })
  expect(await read('post-5')).toBeNull()
  const { data } = await nobody.from('comments').select('user_profiles(nickname,email)').eq('comment_id', 'comment-1')
  expect(data).toEqual([{ user_profiles: { nickname: person.nickname, email: null } }])
})

it('keeps drafts from others, and deleted posts for their notice', async () => {
  const ids = ['post-10', 'post-11']
  const seen = async (client: typeof rich) =>
    (await client.from('posts').select('post_id').in('post_id', ids).order('post_id')).data!.map(
      ({ post_id }) => post_id,
    )
  expect([await seen(rich), await seen(poor)]).toEqual([ids, ['post-10']])
})

it('lets authors write, attach and delete, and nobody else', async () => {
  const draft = { board_id: 'harin-covers', user_id: people.rich.id, title: 'a', content: [{ insert: '\n' }] }
  expect((await poor.from('posts').insert(draft)).status).toBe(403)
  const { data: post } = await rich.from('posts').insert(draft).select().single()
  const attachment = { post_id: post.post_id, file_name: 'a.txt', file_path: 'post/attachments/a.txt' }
  expect((await poor.from('post_attachments').insert(attachment)).status).toBe(403)
  expect((await rich.from('post_attachments').insert(attachment)).error).toBeNull()
  expect((await poor.from('posts').delete().eq('post_id', post.post_id).select()).data).toEqual([])
  expect((await rich.from('posts').delete().eq('post_id', post.post_id).select()).data).toHaveLength(1)
})

it('adds translations to anybody’s comment, and never changes what was said', async () => {
  const target = () => poor.from('comments').update({ content: { ko: 'changed', fr: 'Parfait' } })
  await Promise.all([
    target().eq('comment_id', 'comment-1'),
    rich
      .from('comments')
      .update({ content: { en: 'Perfect' } })
      .eq('comment_id', 'comment-1'),
  ])
  const read = () => nobody.from('comments').select('content,deleted_at').eq('comment_id', 'comment-1').single()
  const content = { ko: '마지막에 웃는 것까지 완벽했어요.', en: 'Perfect', fr: 'Parfait' }
  expect((await read()).data).toEqual({ content, deleted_at: null })
  const remove = { deleted_at: new Date().toISOString() }
  expect((await poor.from('comments').update(remove).eq('comment_id', 'comment-1')).status).toBe(403)
})

it('counts comments, replies and likes as they come and go', async () => {
  const counts = async () => {
    const { data } = await nobody
      .from('comments')
      .select('likes,replies,posts(reply_count)')
      .eq('comment_id', 'comment-3')
      .single<{ likes: number; replies: number; posts: { reply_count: number } }>()
    return [data!.likes, data!.replies, data!.posts.reply_count]
  }
  const [likes, replies, all] = (await counts()) as [number, number, number]
  const like = { comment_id: 'comment-3', user_id: people.poor.id }
  const reply = { post_id: 'post-1', parent_comment_id: 'comment-3', user_id: people.poor.id, content: { ko: '네' } }
  await poor.from('comment_likes').upsert({ ...like, deleted_at: null }, { onConflict: 'comment_id,user_id' })
  const { data } = await poor.from('comments').insert(reply).select('comment_id').single()
  expect(await counts()).toEqual([likes + 1, replies + 1, all + 1])
  const gone = { deleted_at: new Date().toISOString() }
  await poor.from('comment_likes').update(gone).match(like)
  await poor.from('comments').update(gone).eq('comment_id', data!.comment_id)
  expect(await counts()).toEqual([likes, replies, all])
})
