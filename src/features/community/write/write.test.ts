/*
 * Tests how an editor document becomes a stored post: its conversion to operations, its character
 * count, and saving it under failures. The tests share one test backend, and the switches set on
 * the network object stay on until they are deleted. The steps of the last test build on each
 * other, so their order matters.
 */
import { expect, test } from 'vitest'

import { openTestBackend, signInAs } from '#/backend/testing'

import { countCharacters, schema, toOperations } from './content'
import { savePost, type NewPost } from './save-post'

const { world, network } = await openTestBackend()

test('a document is stored with its styles and embeds, and text of the same style is merged across lines', () => {
  const bold = [schema.marks.bold.create()]
  const embed = schema.node('embed', { kind: 'image', data: 'post/image/1.png' })
  const line = (...content: Parameters<typeof schema.node>[2][]) => schema.node('paragraph', null, content as never)
  const doc = schema.node('doc', null, [line(schema.text('가'), schema.text('나', bold)), line(embed), line(), line()])
  // The bold text stays apart from the line break after it, which has no style. The breaks of the
  // embed's line and the two empty lines merge into one insert of three.
  expect(toOperations(doc)).toEqual([
    { insert: '가' },
    { insert: '나', attributes: { bold: true } },
    { insert: '\n' },
    { insert: { image: 'post/image/1.png' } },
    { insert: '\n\n\n' },
  ])
  // Every paragraph adds its line break, so even an empty document yields one operation.
  expect(toOperations(schema.node('doc', null, [line()]))).toEqual([{ insert: '\n' }])
})

test('the editor counts characters like the backend, which accepts 100,000', async () => {
  const line = schema.node('paragraph', null, [schema.text('🎤가', [schema.marks.bold.create()]), schema.text('나 ')])
  const embed = schema.node('paragraph', null, schema.node('embed', { kind: 'image', data: 'post/image/1.png' }))
  // The fixed part counts 107: four characters of text, since the emoji is one code point, 100 for
  // the embed and three line breaks.
  const postOf = (count: number) =>
    schema.node('doc', null, [line, embed, schema.node('paragraph', null, schema.text('a'.repeat(count - 107)))])
  const isAccepted = async (count: number) => {
    const content = JSON.stringify(toOperations(postOf(count)))
    const [row] = await world.database.rows<{ taken: boolean }>(
      "select server.is_within_length_limit('', $1) as taken",
      [content],
    )
    return row!.taken
  }
  expect([countCharacters(postOf(100_000)), await isAccepted(100_000), await isAccepted(100_001)]).toEqual([
    100_000,
    true,
    false,
  ])
})

test('a post that could not be saved leaves nothing behind, and a retry after a lost response stores it once', async () => {
  const userId = await signInAs('rich@fans.test')
  const post: NewPost = {
    ...{ userId, postId: 'first-try' },
    ...{ boardId: 'artist-1', title: '새 글', content: [{ insert: '\n' }], plainText: '\n' },
    ...{ files: [], isAnonymous: false, isTemporary: false, onProgress: () => {} },
  }
  const stored = async () =>
    (
      await world.database.rows<{ title: string; is_temporary: boolean }>(
        `select title, is_temporary from posts where title in ('새 글', '초안') order by title`,
      )
    ).map(({ title, is_temporary }) => [title, is_temporary])

  // The draft is inserted while the moderation still runs, so a rejection has to delete it again.
  expect(await savePost({ ...post, plainText: '금칙어' })).toBe(false)
  // The upload fails: Node has no `XMLHttpRequest`.
  await expect(savePost({ ...post, files: [new File(['a'], 'a.txt')] })).rejects.toThrow()
  network.losesAnswerOf = '/posts'
  await expect(savePost(post)).rejects.toThrow()
  delete network.losesAnswerOf
  // A response that is not the backend's does not count as a success.
  for (const body of ['', 'OK', '{"status":"ok"}']) {
    for (const isTemporary of [true, false]) {
      network.gateway = { url: '/posts', body }
      await expect(savePost({ ...post, isTemporary }), body).rejects.toMatchObject({ kind: 'NetworkError' })
    }
  }
  delete network.gateway
  // All attempts so far used the same id and title. A draft left behind would appear here as a row
  // with true.
  expect(await stored()).toEqual([])

  expect(await savePost(post)).toBe(true)
  // The post is published, but the response is lost. A retry with another text updates it and keeps its comments.
  await world.database.rows(`insert into comments (post_id, user_id, content) values ('first-try', $1, '"첫 댓글"')`, [
    userId,
  ])
  network.losesAnswerOf = '/posts'
  await expect(savePost(post)).rejects.toThrow()
  delete network.losesAnswerOf
  // The insert hits the existing id and the published post is found, so the row is updated in
  // place, including its board. The reply count of 1 below shows that it was not deleted and
  // inserted anew.
  expect(await savePost({ ...post, boardId: 'artist-2', content: [{ insert: '더\n' }] })).toBe(true)
  expect(await world.database.rows(`select board_id, content, reply_count from posts where title = '새 글'`)).toEqual([
    { board_id: 'artist-2', content: [{ insert: '더\n' }], reply_count: 1 },
  ])
  // This needs its own id: with the first one, the save would turn the published post into a
  // draft.
  expect(await savePost({ ...post, postId: 'draft', title: '초안', isTemporary: true })).toBe(true)
  expect(await stored()).toEqual([
    ['새 글', false],
    ['초안', true],
  ])
})
