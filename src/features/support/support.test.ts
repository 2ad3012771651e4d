import { InfiniteQueryObserver } from '@tanstack/react-query'
import { expect, test } from 'vitest'

import { query, queryClient } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { ALWAYS_STALE } from '#/backend/query-client'
import { openTestBackend, signInAs } from '#/backend/testing'
import { formDraft } from '#/features/account'
import { setLanguage } from '#/l10n'

import { mediaTypeOf } from './files/attachments'
import { inquiryForm, messageForm } from './inquiry-drafts'
import { noProgress, sendInquiry, sendMessage } from './send'
import { qnaThreadProvider, shouldShowAutoCloseNotice } from './thread/thread'
import { threadListProvider } from './threads/threads'

const { world, network } = await openTestBackend()
await setLanguage('ko')

const picture = new File(['picture'], 'Screen.JPG', { type: 'image/jpeg' })
const film = new File(['film'], 'film', { type: 'video/mp4' })

test('an inquiry is stored once, wherever its way is cut and whichever answer is lost', async () => {
  const userId = await signInAs('poor@fans.test')
  const inquiry = {
    title: '  캔디가 없어요 ',
    categoryCode: 'candy',
    content: '어제 "받은", 캔디가 없어요.',
    files: [picture, film],
  }
  const progress = noProgress()
  for (const part of ['qna_threads', 'qna_messages', 'object/qna_attachments']) {
    network.losesAnswerOf = part
    await expect(sendInquiry(progress, inquiry)).rejects.toThrow()
    network.isCut = true
    await expect(sendInquiry(progress, inquiry)).rejects.toThrow()
    network.isCut = false
  }
  // This one is looked up and found, so that nobody hears of a failure.
  network.losesAnswerOf = 'v1/qna_attachments?columns'
  await sendInquiry(progress, inquiry)
  delete network.losesAnswerOf
  await sendInquiry(progress, inquiry)

  const rows = await query((db) => db.from('qna_threads').select('id,title').eq('user_id', userId))
  const threads = parseRows(rows, (row) => row)
  expect(threads).toEqual([{ id: expect.any(Number), title: inquiry.title }])
  const { messages, categoryLabel } = await queryClient.fetchQuery(qnaThreadProvider(threads[0]!.id, userId))
  expect(categoryLabel).toBe('캔디')
  expect(messages.map(({ content, attachments }) => [content, attachments.map(mediaTypeOf)])).toEqual([
    [inquiry.content, ['picture', 'video']],
  ])
  expect(messages[0]!.attachments[0]!.fileName).toMatch(/^[\da-f]{32}\.JPG$/)

  // The same words again are another message.
  const answer = { threadId: threads[0]!.id, content: '네', files: [] }
  await sendMessage(noProgress(), answer)
  await sendMessage(noProgress(), answer)
  const thread = await queryClient.fetchQuery({ ...qnaThreadProvider(threads[0]!.id, userId), staleTime: ALWAYS_STALE })
  expect(thread.messages).toHaveLength(3)
  expect(shouldShowAutoCloseNotice(thread)).toBe(false)
})

test('the list has every inquiry once, also those of the same microsecond', async () => {
  const userId = await signInAs('longtime@fans.test')
  const list = new InfiniteQueryObserver(queryClient, threadListProvider(userId))
  list.subscribe(() => {})
  await expect.poll(() => list.getCurrentResult().isSuccess).toBe(true)
  await world.database.rows(`insert into qna_threads (user_id, title) values ($1, 'new')`, [userId])
  while (list.getCurrentResult().hasNextPage) await list.fetchNextPage()
  const ids = list
    .getCurrentResult()
    .data?.pages.flat()
    .map(({ thread }) => thread.id)
  expect([ids?.length, new Set(ids).size]).toEqual([45, 45])
})

test('a question is found with its inquiry also when nobody heard that it was opened', async () => {
  const userId = await signInAs('rich@fans.test')
  const question = { categoryCode: null, title: '캔디가 없어요', content: '어제 받은 캔디가 없어요.' }
  const form = formDraft(userId, ...inquiryForm)
  form.keep(question, [picture])
  const [thread] = await world.database.rows<{ id: number }>(
    `insert into qna_threads (user_id, title) values ($1, $2) returning id::int`,
    [userId, question.title],
  )
  await queryClient.fetchInfiniteQuery(threadListProvider(userId))
  const field = formDraft(userId, ...messageForm(thread!.id))
  await expect.poll(field.read).toBe(question.content)
  expect([await form.read(), form.files(), field.files()]).toEqual([inquiryForm[2], [], [picture]])

  // The operators close it before the words are sent.
  await world.database.rows(`update qna_threads set status = 'RESOLVED' where id = $1`, [thread!.id])
  await queryClient.fetchQuery(qnaThreadProvider(thread!.id, userId))
  await expect.poll(form.read).toEqual(question)
  expect([await field.read(), field.files(), form.files()]).toEqual(['', [], [picture]])
})
