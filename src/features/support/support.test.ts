/*
 * Tests sending, listing and moving drafts of support inquiries against a test backend whose
 * network can lose an answer or be cut. The tests share that backend, one query client and the
 * language set at the top, and each signs in as a user of its own. The first test reloads the
 * modules between attempts, while the other two fetch queries and check what ends up in the list
 * or in the drafts.
 */
import { InfiniteQueryObserver } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'

import { query, queryClient } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { ALWAYS_STALE } from '#/backend/query-client'
import { openTestBackend, signInAs } from '#/backend/testing'
import { formDraft } from '#/features/account'
import { setLanguage } from '#/l10n'

import configuration from '../../../config/local.json'
import { mediaTypeOf } from './files/attachments'
import { inquiryForm, InquiryValues, messageForm, type SentThread } from './inquiry-drafts'
import { sendMessage } from './send'
import { qnaThreadProvider, shouldShowAutoCloseNotice } from './thread/thread'
import { threadListProvider } from './threads/threads'

const { world, network } = await openTestBackend()
await setLanguage('ko')

// Passes requests on to fetch. A failing status such as 500 still ends in a load event, because
// fetch rejects only if no response arrives.
vi.stubGlobal(
  'XMLHttpRequest',
  class extends EventTarget {
    upload = new EventTarget()
    status = 0
    responseText = ''
    private url = ''
    private readonly headers = new Headers()
    open(_: string, url: string) {
      this.url = url
    }
    abort() {}
    getResponseHeader() {
      return 'application/json'
    }
    setRequestHeader(name: string, value: string) {
      this.headers.set(name, value)
    }
    async send(body: Blob) {
      try {
        const response = await fetch(this.url, { method: 'POST', headers: this.headers, body })
        // Listeners run inside dispatchEvent, so the status and the text have to be set before it.
        this.status = response.status
        this.responseText = await response.text()
        this.dispatchEvent(new Event('load'))
      } catch {
        this.dispatchEvent(new Event('error'))
      }
    }
  },
)

/** Loads the modules again, without what they hold in memory. Resolves to the function that sends an inquiry. */
async function restart() {
  // Imports after the reset create new module instances. The static imports at the top keep
  // theirs, so a restart does not touch the queryClient and sendMessage used in the checks.
  vi.resetModules()
  const { loadEnvironment } = await import('#/platform/environment')
  loadEnvironment(JSON.stringify(configuration))
  const { initializeSupabase } = await import('#/backend/session')
  await initializeSupabase()
  return (await import('./send')).sendInquiry
}

const image = new File(['image'], 'Screen.JPG', { type: 'image/jpeg' })
const video = new File(['video'], 'video', { type: 'video/mp4' })

test('an inquiry is stored once, whichever response is lost before the network fails and the app is killed', async () => {
  const userId = await signInAs('poor@fans.test')
  const inquiry = {
    title: '  캔디가 없어요 ',
    categoryCode: 'candy',
    content: '어제 "받은", 캔디가 없어요.',
    files: [image, video],
  }
  // The progress that sendInquiry last reported. It lives outside the reloaded modules, so an
  // attempt after a restart still receives it.
  let sent: SentThread | null = null
  let sendInquiry = await restart()
  const send = () => sendInquiry({ ...inquiry, thread: sent }, async (next) => void (sent = next))
  // Each round fails twice, once with a lost answer and once with the network cut, and then
  // restarts. Six attempts have failed by the time the loop ends.
  for (const part of ['qna_threads', 'qna_messages', 'object/qna_attachments']) {
    network.losesAnswerOf = part
    await expect(send()).rejects.toThrow()
    network.isCut = true
    await expect(send()).rejects.toThrow()
    network.isCut = false
    sendInquiry = await restart()
  }
  // This one is looked up, so that the user sees no error.
  network.losesAnswerOf = 'v1/qna_attachments?columns'
  await send()
  delete network.losesAnswerOf
  // Sending the finished inquiry again with its last progress must add nothing: the checks expect
  // one thread with one message.
  await send()

  const rows = await query((db) => db.from('qna_threads').select('id,title').eq('user_id', userId))
  const threads = parseRows(rows, (row) => row)
  expect(threads).toEqual([{ id: expect.any(Number), title: inquiry.title }])
  const { messages, categoryLabel } = await queryClient.fetchQuery(qnaThreadProvider(threads[0]!.id, userId))
  expect(categoryLabel).toBe('캔디')
  expect(messages.map(({ content, attachments }) => [content, attachments.map(mediaTypeOf)])).toEqual([
    [inquiry.content, ['picture', 'video']],
  ])
  expect(messages[0]!.attachments[0]!.fileName).toMatch(/^[\da-f]{32}\.JPG$/)

  // The same text again is another message.
  const reply = { threadId: threads[0]!.id, content: '네', files: [] }
  await sendMessage(reply)
  await sendMessage(reply)
  // Also if the upload of a photo has failed, and the user has removed it.
  network.losesAnswerOf = 'object/qna_attachments'
  await expect(sendMessage({ ...reply, files: [image] }, () => {})).rejects.toThrow()
  delete network.losesAnswerOf
  await sendMessage(reply, () => {})
  // The thread is cached since the first fetch, and fetchQuery would return it while fresh, so
  // this one asks the backend again.
  const thread = await queryClient.fetchQuery({ ...qnaThreadProvider(threads[0]!.id, userId), staleTime: ALWAYS_STALE })
  // One message of the inquiry, two equal replies, the text whose photo failed, and the same text
  // sent after it: 1 + 2 + 1 + 1 = 5.
  expect(thread.messages).toHaveLength(5)
  expect(shouldShowAutoCloseNotice(thread)).toBe(false)
})

test('the list has every inquiry once, also those of the same microsecond', async () => {
  const userId = await signInAs('longtime@fans.test')
  const list = new InfiniteQueryObserver(queryClient, threadListProvider(userId))
  list.subscribe(() => {})
  await expect.poll(() => list.getCurrentResult().isSuccess).toBe(true)
  // Added after the first page has loaded. If pages were counted by offset from the newest, each
  // row would shift by one, and the last of a page would come again on the next.
  await world.database.rows(`insert into qna_threads (user_id, title) values ($1, 'new')`, [userId])
  while (list.getCurrentResult().hasNextPage) await list.fetchNextPage()
  const ids = list
    .getCurrentResult()
    .data?.pages.flat()
    .map(({ thread }) => thread.id)
  expect([ids?.length, new Set(ids).size]).toEqual([45, 45])
})

test('a question whose inquiry exists moves there, and back if support closes the inquiry', async () => {
  const userId = await signInAs('rich@fans.test')
  // As older versions stored it.
  const stored = { category_code: null, title: '캔디가 없어요', content: '어제 받은 캔디가 없어요.' }
  const question = InquiryValues.fromJson(stored)
  const form = formDraft(userId, ...inquiryForm)
  form.keep(question, [image])
  // The row has the title of the question but no message yet, as if sending had stopped between
  // the two.
  const [thread] = await world.database.rows<{ id: number }>(
    `insert into qna_threads (user_id, title) values ($1, $2) returning id::int`,
    [userId, question.title],
  )
  await queryClient.fetchInfiniteQuery(threadListProvider(userId))
  const field = formDraft(userId, ...messageForm(thread!.id))
  await expect.poll(field.read).toBe(question.content)
  expect([await form.read(), form.files(), field.files()]).toEqual([inquiryForm[2], [], [image]])

  // For a resolved inquiry, fetching the thread moves the draft the other way, so title, text and
  // photo are expected in the form again.
  await world.database.rows(`update qna_threads set status = 'RESOLVED' where id = $1`, [thread!.id])
  await queryClient.fetchQuery(qnaThreadProvider(thread!.id, userId))
  await expect.poll(form.read).toEqual(question)
  expect([await field.read(), field.files(), form.files()]).toEqual(['', [], [image]])

  // A photo without a text.
  form.keep(inquiryForm[2], [])
  field.keep('', [image])
  await queryClient.fetchQuery({ ...qnaThreadProvider(thread!.id, userId), staleTime: ALWAYS_STALE })
  await expect.poll(form.files).toEqual([image])

  // It does not replace a photo in the form.
  form.keep(inquiryForm[2], [image])
  field.keep('사진을 더 보내요.', [])
  await queryClient.fetchQuery({ ...qnaThreadProvider(thread!.id, userId), staleTime: ALWAYS_STALE })
  expect([form.files(), await field.read()]).toEqual([[image], '사진을 더 보내요.'])
})
