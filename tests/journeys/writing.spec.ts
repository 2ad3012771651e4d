/*
 * Drives the post editor and the board request form in a browser, and checks what was stored by
 * querying the REST address. The tests on posts share one order: store a session, start the
 * application, then reach the editor through a board. Links are opened by changing the hash, so
 * the application keeps running between pages. Where timing matters, a test holds a request as a
 * Route and continues it later, which makes a slow upload or response repeatable.
 */
import type { Route } from '@playwright/test'

import { apiCredentials, expect, requestSession, signInBeforeStart, storeSession, test, type Page } from './journey'

/**
 * Names match by substring unless exact is set, so '게시' would also find '게시글 작성'.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const titleField = (page: Page) => page.getByPlaceholder('제목을 입력해주세요.')
const textField = (page: Page) => page.getByRole('textbox', { name: '내용을 입력해주세요.' })

/** As a tap on a link in another application does. */
const openLink = (page: Page, link: string) => page.evaluate((hash) => void (location.hash = hash), link)

/**
 * The clipboard is built inside the page because only serializable values, here the HTML string,
 * can be passed to evaluate.
 */
const paste = (page: Page, html: string) =>
  textField(page).evaluate((field, copied) => {
    const clipboardData = new DataTransfer()
    clipboardData.setData('text/html', copied)
    field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  }, html)

async function openEditor(page: Page) {
  await openLink(page, 'community/board_detail/1')
  await button(page, '게시글 작성').click()
}

test('an unfinished post survives leaving the editor and a restart, for its author only, until it is published', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page)
  await openEditor(page)
  await button(page, '게시판, 서하린').click()
  await page.getByRole('menuitemradio', { name: '하린이 부른 노래들' }).click()
  await paste(page, `<p>${'가'.repeat(100_000)}</p>`)
  await expect(page.getByText('본문은 100,000자까지 쓸 수 있습니다.')).toBeVisible()
  await titleField(page).fill('첫눈 무대에서')
  await titleField(page).press('Enter')
  await page.keyboard.type('마지막 ')
  await button(page, '굵게').click()
  await page.keyboard.type('소절')
  // Holds the first image upload in the array until the test continues it; with times: 1, later
  // uploads pass through.
  const uploads: Route[] = []
  await page.route(/post\/image/, (route) => void uploads.push(route), { times: 1 })
  // The wait starts before the click, since a file chooser that opens earlier would be missed.
  const choosing = page.waitForEvent('filechooser')
  await button(page, '사진').click()
  await (await choosing).setFiles('public/app_icon_128.png')
  await expect.poll(() => uploads.length).toBe(1)
  // Covers three kinds of line break: a br inside italics, a br at the end of a paragraph, and an
  // empty line in pre. They must become four paragraphs, with '한 줄' and '두 줄' split although one i
  // element spans both.
  await paste(page, '<p>가사 <i>한 줄<br>두</i> 줄<br></p><pre>세 줄\n\n다섯 줄</pre>')
  const expectWholePost = async () => {
    await expect(button(page, '게시판, 하린이 부른 노래들')).toBeVisible()
    await expect(titleField(page)).toHaveValue('첫눈 무대에서')
    await expect(textField(page).locator('b')).toHaveText('소절')
    await expect(textField(page).locator('img[src*="/post/image/"]')).toBeVisible()
    // The filter leaves out paragraphs without '줄', such as the typed '마지막 소절'. An array makes
    // toHaveText check the number and order of the paragraphs too.
    await expect(textField(page).locator('p').filter({ hasText: '줄' })).toHaveText([
      '가사 한 줄',
      '두 줄',
      '세 줄',
      '다섯 줄',
    ])
  }

  // The editor is left while the upload is still held, so the image has to reach the draft after
  // its page was closed.
  await openLink(page, 'vote/detail/1')
  await uploads[0]!.continue()
  await openEditor(page)
  await expectWholePost()
  // Another tab of the same context changes the session, and the first page must follow without a
  // reload: empty for 'poor', the whole draft again for 'rich'.
  const tab = await page.context().newPage()
  await tab.goto(`${world.address}/app/`)
  await tab.evaluate(storeSession, await requestSession(page, world.address, 'poor'))
  await expect(titleField(page)).toHaveValue('')
  await expect(textField(page)).toHaveText('')
  await tab.evaluate(storeSession, await requestSession(page, world.address, 'rich'))
  await expectWholePost()
  await page.reload()
  await openEditor(page)
  await expectWholePost()

  await button(page, '게시').click()
  await expect(page.getByText('게시글이 등록되었습니다.')).toBeVisible()
  const posts = await page.request.get(`${world.address}/rest/v1/posts?select=board_id&title=eq.첫눈 무대에서`)
  expect(await posts.json()).toEqual([{ board_id: 'harin-covers' }])
  await button(page, '게시글 작성').click()
  await expect(titleField(page)).toHaveValue('')
  await expect(textField(page)).toHaveText('')
})

test('a post is stored once although the server responds slowly, and the pages opened in the meantime stay open', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page)
  const requests: Route[] = []
  // Holds every matching request. Each publish expects exactly one held request, and
  // letServerRespond pops it, so the two must alternate.
  await page.route(/\/posts\?post_id=/, (route) => void requests.push(route))
  const publish = async (title: string) => {
    await titleField(page).fill(title)
    await button(page, '게시').click()
    await expect.poll(() => requests.length).toBe(1)
  }
  const letServerRespond = async () => {
    // Listening starts before the request continues; otherwise a fast response could arrive
    // unnoticed and the wait would time out.
    const stored = page.waitForResponse(/\/posts\?post_id=/)
    await requests.pop()!.continue()
    await stored
    await expect(page.getByText('게시글이 등록되었습니다.')).toBeVisible()
  }

  await openEditor(page)
  await publish('느린 밤')
  // The user moves on while the post is being sent. The late response must leave the vote page
  // open, and going back must lead to the board.
  await openLink(page, 'vote/detail/1')
  await letServerRespond()
  await expect(page.locator('[data-page=VoteDetailPage]')).toBeVisible()
  await page.goBack()
  await expect(page.locator('[data-page=BoardHomePage]')).toBeVisible()

  await button(page, '게시글 작성').click()
  await publish('더 느린 밤')
  // Reopening the editor during the request shows a loading status, and the editor is empty once
  // the response arrives.
  await openEditor(page)
  await expect(page.locator('[data-page=PostWritePage]').getByRole('status', { name: '로딩 중' })).toBeVisible()
  await letServerRespond()
  await expect(titleField(page)).toHaveValue('')

  // A post whose response was lost stays stored when the user replaces it with another one in the editor.
  await titleField(page).fill('느린 밤, 들리지 않은')
  // Reads the draft's post_id from the joined localStorage values. It is undefined until the draft
  // has been saved, hence the poll below.
  const storedId = () => page.evaluate(() => /"post_id":"([^"]+)/.exec(Object.values(localStorage).join())?.[1])
  await expect.poll(storedId).toBeDefined()
  const { headers, userId } = await apiCredentials(page, world.address, 'rich')
  // Stores a row under the draft's own id directly, as if the request had arrived but its response
  // had not. The route on the page does not intercept page.request.
  const data = { post_id: await storedId(), board_id: 'artist-1', user_id: userId, title: '느린 밤, 들리지 않은' }
  await page.request.post(`${world.address}/rest/v1/posts`, { headers, data })
  await titleField(page).fill('')
  await publish('느린 밤, 다음 날')
  await letServerRespond()
  // The four titles are '느린 밤', '더 느린 밤', '느린 밤, 들리지 않은' and '느린 밤, 다음 날'. If the last post took
  // over the id of the one before, there would be fewer.
  const posts = await page.request.get(`${world.address}/rest/v1/posts?select=title&title=like.*느린 밤*`)
  expect(await posts.json()).toHaveLength(4)
})

test('after a dialog the focus returns to the text, not to the button that publishes the post', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page)
  await openEditor(page)
  // Publishing without any content opens a dialog from the publish button, which makes that button
  // an earlier holder of the focus before the link dialog opens.
  await button(page, '게시').click()
  await button(page, '확인').click()
  await textField(page).click()
  await button(page, '링크 삽입').click()
  await page.getByRole('dialog').getByRole('textbox').waitFor()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(textField(page)).toBeFocused()
})

test('two tabs with the same draft publish two posts', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address)
  await openApp(page)
  await openEditor(page)
  await titleField(page).fill('두 탭')
  // The second tab can only start with this draft once it is in localStorage.
  await expect.poll(() => page.evaluate(() => Object.values(localStorage).join())).toContain('두 탭')
  const other = await page.context().newPage()
  await openApp(other)
  await openEditor(other)
  await expect(titleField(other)).toHaveValue('두 탭')
  for (const [tab, title] of [
    [page, '두 탭의 첫 글'],
    [other, '두 탭의 다음 글'],
  ] as const) {
    await titleField(tab).fill(title)
    await button(tab, '게시').click()
    await expect(tab.getByText('게시글이 등록되었습니다.')).toBeVisible()
  }
  // Sorted by title, '다음' comes before '첫', so the expected order is the reverse of the publishing
  // order.
  const posts = await page.request.get(`${world.address}/rest/v1/posts?select=title&title=like.두 탭*&order=title`)
  expect(await posts.json()).toEqual([{ title: '두 탭의 다음 글' }, { title: '두 탭의 첫 글' }])
})

test('a board request keeps its text while the user reads other boards, needs a new name and is sent once', async ({
  page,
  world,
  openApp,
}) => {
  const request = page.getByRole('tab', { name: '개설 요청' })
  const field = (label: string) => page.getByLabel(label)
  await signInBeforeStart(page, world.address, 'rich2')
  await openApp(page, { link: 'community/board_detail/1' })
  await request.click()
  await field('소게시판 이름').fill('하린이 부른 노래들')
  await field('소게시판 설명').fill('노래 이야기')
  await field('게시판 개설 요청 메시지').fill('함께 듣고 싶은 노래가 많아요')
  // Nothing is filled in again after visiting the other board, so the refusal of the existing name
  // below also shows that the text was kept.
  await button(page, '뒤로').click()
  await button(page, '게시판').click()
  await button(page, '하린에게 쓰는 편지').click()
  await request.click()
  await button(page, '게시판 개설 요청').click()
  await expect(page.getByText('이미 존재하는')).toBeVisible()
  await button(page, '확인').click()
  // Another user has requested this name. Only its author can read that request.
  await field('소게시판 이름').fill('이솔 산책 기록')
  await button(page, '게시판 개설 요청').click()
  await expect(page.getByText('이미 존재하는')).toBeVisible()
  await button(page, '확인').click()
  await field('소게시판 이름').fill('하린이 듣는 노래들')
  await button(page, '게시판 개설 요청').click()
  await expect(page.getByText('게시판 개설 요청이 완료되었습니다.')).toBeVisible()
  await button(page, '확인').click()
  // The disabled button prevents a second request, while the form keeps showing the name that was
  // sent.
  await expect(button(page, '게시판 개설 요청 검토 중')).toBeDisabled()
  await expect(field('소게시판 이름')).toHaveValue('하린이 듣는 노래들')
})
