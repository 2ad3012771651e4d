/*
 * Follows an inquiry from the form through its attachments to the conversation with an admin,
 * while responses, uploads or the realtime connection fail at chosen moments. `beginInquiry` fills
 * in the form but does not send it; once it has been sent, `replyAsAdmin` finds the thread by the
 * same title and writes to it over the API, past the page. The tests then check that nothing is
 * sent twice, that unsent text and files survive, and that the screen reflects what the server
 * holds.
 */
import type { Route, WebSocketRoute } from '@playwright/test'

import { apiCredentials, expect, holdRequests, signInBeforeStart, test, type Page } from './journey'

/**
 * `exact` matters for strings only; Playwright ignores it for a regular expression, so patterns
 * still match parts of a name.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })

/** Opens the form for a new inquiry and fills in its category and title. */
async function beginInquiry(page: Page) {
  await button(page, '내 페이지').click()
  await button(page, 'QnA').click()
  await button(page, '문의 등록').click()
  const form = page.locator('form')
  await form.getByRole('button', { name: /^카테고리/ }).click()
  await page.getByRole('menu').getByText('캔디').click()
  // `replyAsAdmin` looks the thread up by this title, so the two texts must stay equal.
  await form.getByRole('textbox', { name: '제목' }).fill('광고 뒤에 캔디가 없어요')
  return form
}

/** Replies to the inquiry of `beginInquiry`. */
async function replyAsAdmin(page: Page, address: string, content: string) {
  const admin = await apiCredentials(page, address, 'admin')
  // With this header the API returns the inserted row, whose id is needed below.
  const headers = { ...admin.headers, prefer: 'return=representation' }
  const threads = `${address}/rest/v1/qna_threads?title=eq.${encodeURIComponent('광고 뒤에 캔디가 없어요')}`
  const [thread] = (await (await page.request.get(threads, { headers })).json()) as { id: number }[]
  const reply = await page.request.post(`${address}/rest/v1/qna_messages`, {
    headers,
    data: { thread_id: thread!.id, user_id: admin.userId, content, is_admin_message: true },
  })
  const [message] = (await reply.json()) as { id: number }[]
  return { headers, threads, messageId: message!.id }
}

test("an inquiry with a video is sent once although a response is lost, and the admin's reply appears immediately", async ({
  page,
  world,
  openApp,
}) => {
  let realtime: WebSocketRoute | undefined
  // Every connection passes through here, so `realtime` holds the latest one after a reconnect.
  // The route has to be registered before the app opens its socket.
  await page.routeWebSocket(/realtime/, (socket) => {
    realtime = socket
    socket.connectToServer()
  })
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  const form = await beginInquiry(page)
  await expect(form.getByRole('textbox', { name: '내용' })).toHaveValue('언제, 어떤 캔디에 문제가 있었나요?')
  const attach = async (file: string | { name: string; mimeType: string; buffer: Buffer }) => {
    // Waiting starts before the tap, since the event would be missed if the picker opened first.
    const choosing = page.waitForEvent('filechooser')
    await form.getByRole('button', { name: '사진/동영상 첨부' }).click()
    await (await choosing).setFiles(file)
  }
  await attach({ name: 'IMG_1.HEIC', mimeType: 'image/heic', buffer: Buffer.from('picture') })
  await expect(page.getByText('IMG_1.HEIC 파일은 첨부할 수 없습니다.')).toBeVisible()
  await attach('local-backend/fakes/films/film.mp4')
  // The video is uploaded, but the response is lost.
  await page.route(
    '**/object/qna_attachments/**',
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await form.getByRole('button', { name: '문의 등록' }).click()
  await expect(page.getByText('문의 등록에 실패했습니다')).toBeVisible()
  await form.getByRole('button', { name: '문의 등록' }).click()

  await button(page, /^광고 뒤에 캔디가 없어요/).click()
  // The first upload reached the server although its response was lost; after the second attempt
  // the message must still show one film.
  await expect(button(page, /\.mp4$/)).toHaveCount(1)
  await expect(page.getByText('언제, 어떤 캔디에 문제가 있었나요?')).toHaveCount(1)
  // Without an open connection the reply below might not arrive at once, and there would be
  // nothing to close later.
  await expect.poll(() => realtime !== undefined).toBe(true)

  const { headers, threads, messageId } = await replyAsAdmin(page, world.address, '다시 넣어 드렸어요.')
  await expect(page.getByText('다시 넣어 드렸어요.')).toBeVisible()
  await page.request.post(`${world.address}/rest/v1/qna_attachments`, {
    headers,
    data: { message_id: messageId, file_name: '캔디 내역.pdf', file_path: 'qna/1.pdf' },
  })
  await expect(button(page, '캔디 내역.pdf')).toBeVisible()
  // The user types on while the message is being sent. Its response must not break the syllable that is composed.
  const field = page.getByRole('textbox', { name: '메시지를 입력하세요' })
  const respond = await holdRequests(page, '**/qna_messages?select=id*')
  await field.fill('고맙습니다')
  await field.press('Enter')
  const keyboard = await page.context().newCDPSession(page)
  // Simulates an input method that is still composing a syllable, which `fill` cannot do. The CDP
  // session exists in Chromium only.
  const compose = (text: string) =>
    keyboard.send('Input.imeSetComposition', { text, selectionStart: 1, selectionEnd: 1 })
  // The syllable 그 is being composed when the response arrives, and becomes 근 afterwards. If the
  // response disturbed the field, the final text might not be 근데.
  await compose('그')
  respond()
  await expect(page.getByText('메시지를 성공적으로 보냈습니다.')).toBeVisible()
  await compose('근')
  await keyboard.send('Input.insertText', { text: '근데' })
  await expect(field).toHaveValue('근데')
  // Changes while the connection is interrupted appear after it has been restored.
  await realtime!.close()
  await page.request.patch(threads, { headers, data: { status: 'RESOLVED' } })
  await expect(page.getByText('쓰던 메시지는 새 문의 작성 화면에 남겨 두었습니다.')).toBeVisible()
  await expect(page.getByText('문의가 종료되어 더 이상 메시지를 보낼 수 없습니다.')).toBeVisible()
  await expect(page.getByRole('textbox', { name: '메시지를 입력하세요' })).toHaveCount(0)
})

test('a message that was not sent stays in its inquiry, which a deep link opens after the login', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  const form = await beginInquiry(page)
  // Eighty characters that offer no space at which to wrap.
  const question = '별사탕이안들어왔어요'.repeat(8)
  const choosing = page.waitForEvent('filechooser')
  await form.getByRole('button', { name: '사진/동영상 첨부' }).click()
  // A phone may return the selected file only after the user has continued to type.
  const chooser = await choosing
  await form.getByRole('textbox', { name: '내용' }).fill(question)
  await expect(form.getByRole('textbox', { name: '내용' })).toBeInViewport({ ratio: 1 })
  await chooser.setFiles('public/app_icon_128.png')
  const messages = '**/qna_messages?select=id*'
  // Only the message is blocked. The thread itself is created, so the list shows the inquiry as
  // 미전송, and its page offers the text and the photo again as a draft.
  await page.route(messages, (route) => route.abort())
  await form.getByRole('button', { name: '문의 등록' }).click()
  await expect(page.getByText('문의 등록에 실패했습니다')).toBeVisible()
  await page.goBack()
  await expect(form).toHaveCount(0)
  await button(page, /^광고 뒤에 캔디가 없어요 미전송/).click()
  await expect(page.getByText('문의 내용이 아직 도착하지 않았습니다.')).toBeVisible()
  const field = page.getByRole('textbox', { name: '메시지를 입력하세요' })
  await expect(field).toHaveValue(question)
  await expect(button(page, '삭제: app_icon_128.png')).toBeVisible()
  await page.unroute(messages)
  // Started before sending, because the request it waits for carries the id of the thread, which
  // is read from its URL further down.
  const reading = page.waitForRequest(/qna_threads\?.*\bid=eq/)
  await field.press('Enter')
  await expect(page.getByText(question)).toBeVisible()
  await expect(field).toHaveValue('')
  await page.goBack()
  await expect(button(page, /^광고 뒤에 캔디가 없어요 접수됨/)).toBeVisible()

  // A new context shares no storage with the first page and so acts as a second phone that is
  // signed out.
  const other = await (await page.context().browser()!.newContext()).newPage()
  const id = /\bid=eq\.(\d+)/.exec((await reading).url())![1]
  // The socket opens but is never connected to the server, so this phone hears nothing of the
  // change below and learns of it by sending.
  await other.routeWebSocket(/realtime/, () => {})
  await openApp(other, { link: `qna/${id}` })
  await button(other, '로그인하기').click()
  await button(other, '로그인').click()
  await button(other, 'Login with Google').click()
  await other.getByRole('button', { name: '동전지갑' }).click()
  await expect(other.getByText(question)).toBeVisible()

  // An admin closes the inquiry, but the phone is not notified.
  const { headers } = await apiCredentials(page, world.address, 'admin')
  const data = { status: 'RESOLVED' }
  await page.request.patch(`${world.address}/rest/v1/qna_threads?id=eq.${id}`, { headers, data })
  await other.getByRole('textbox', { name: '메시지를 입력하세요' }).fill('아직도 없어요')
  await button(other, '보내기').click()
  await expect(other.getByText('쓰던 메시지는 새 문의 작성 화면에 남겨 두었습니다.')).toBeVisible()
})

test('while the photo of a new inquiry uploads, the user can leave the form and read inquiries', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  const form = await beginInquiry(page)
  // With an open keyboard the invalid field may be outside the screen.
  const size = page.viewportSize()!
  await page.setViewportSize({ width: size.width, height: 400 })
  const [title, content] = ['제목', '내용'].map((name) => form.getByRole('textbox', { name }))
  // Two characters, below the minimum of five. The twelve lines of content make the form long, so
  // the title can lie off the screen when the form is sent.
  await title!.fill('캔디')
  await content!.fill('어제 받은 캔디가 없어요.\n'.repeat(12))
  await form.getByRole('button', { name: '문의 등록' }).click()
  await expect(page.getByText('제목은 최소 5자 이상 입력해주세요.')).toBeInViewport()
  await title!.fill('광고 뒤에 캔디가 없어요')
  await page.setViewportSize(size)

  const { headers, userId } = await apiCredentials(page, world.address, 'poor')
  const data = { user_id: userId, title: '닉네임을 바꾸고 싶어요' }
  // A thread without a message, written past the app: its page has to say that the content has not
  // arrived.
  await page.request.post(`${world.address}/rest/v1/qna_threads`, { headers, data })
  const uploads: Route[] = []
  // Keeps the first upload paused until `continue` is called at the end. Later uploads pass.
  await page.route('**/object/qna_attachments/**', (route) => void uploads.push(route), { times: 1 })
  const choosing = page.waitForEvent('filechooser')
  await form.getByRole('button', { name: '사진/동영상 첨부' }).click()
  await (await choosing).setFiles('public/app_icon_128.png')
  await form.getByRole('button', { name: '문의 등록' }).click()
  await expect(page.getByText('첨부 파일 업로드 중:')).toBeVisible()
  const goBack = async () => {
    await button(page, '뒤로').last().click()
    // Two pages can be present during a transition; a single back button shows that the upper one
    // is gone.
    await expect(button(page, '뒤로')).toHaveCount(1)
  }
  await goBack()
  await button(page, /^닉네임을 바꾸고 싶어요/).click()
  await expect(page.getByText('문의 내용이 아직 도착하지 않았습니다.')).toBeVisible()
  await goBack()
  await button(page, '문의 등록').click()
  await expect(page.getByText('첨부 파일 업로드 중:')).toBeVisible()
  await goBack()
  await button(page, /^광고 뒤에 캔디가 없어요/).click()
  await expect(page.getByText('첨부 파일 업로드 중:')).toBeVisible()
  await uploads[0]!.continue()
  await expect(button(page, /\.png$/)).toBeVisible()
  await expect(page.getByText('첨부 파일 업로드 중:')).toHaveCount(0)
})

test('a reply appears below a question whose photo uploads, and after a restart the inquiry says that the photo may be lost', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  const form = await beginInquiry(page)
  let pickers = 0
  // Counts the pickers, because the double tap must open just one.
  page.on('filechooser', () => pickers++)
  const choosing = page.waitForEvent('filechooser')
  await form.getByRole('button', { name: '사진/동영상 첨부' }).dblclick()
  await (await choosing).setFiles('public/app_icon_128.png')
  await expect(button(page, '삭제: app_icon_128.png')).toBeVisible()
  expect(pickers).toBe(1)

  // The release function is not kept, so this upload stays unfinished until the reload ends it.
  await holdRequests(page, '**/object/qna_attachments/**')
  await form.getByRole('button', { name: '문의 등록' }).click()
  await expect(page.getByText('첨부 파일 업로드 중:')).toBeVisible()
  await page.goBack()
  await button(page, /^광고 뒤에 캔디가 없어요/).click()
  await replyAsAdmin(page, world.address, '확인하고 있어요.')
  await expect(page.getByText('확인하고 있어요.')).toBeVisible()
  const messages = page.getByText(/^(언제, 어떤 캔디에 문제가 있었나요\?|확인하고 있어요\.)$/)
  // `allTextContents` does not wait, so the reply has to be visible before. The array also checks
  // the order: question first, reply below.
  expect(await messages.allTextContents()).toEqual(['언제, 어떤 캔디에 문제가 있었나요?', '확인하고 있어요.'])

  await page.reload()
  await button(page, '내 페이지').click()
  await button(page, 'QnA').click()
  await button(page, /^광고 뒤에 캔디가 없어요/).click()
  await expect(page.getByText('파일이 전송되기 전에 앱이 종료되었을 수 있습니다.')).toBeVisible()
})
