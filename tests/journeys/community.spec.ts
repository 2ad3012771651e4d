/*
 * Drives the community boards in a browser: reading, searching, writing, commenting, translating
 * and blocking. Some tests begin signed out and call `signIn` when an action asks for it, while
 * others store a session with `signInBeforeStart` before `openApp`. Changes by other people come
 * from a second browser context, or from direct requests with `apiCredentials`, so that the app
 * under test is not told of them. Many checks look for something that must be absent, and
 * therefore first wait for something that must be there.
 */
import { apiCredentials, expect, signInBeforeStart, test, type Page } from './journey'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const expectTitle = (page: Page, name: string) =>
  expect(page.getByRole('heading', { name, level: 1 }).first()).toBeVisible()

/**
 * Starts at the question that appears when an action needs a login. It does not resume the action,
 * so callers tap the button again afterwards.
 */
async function signIn(page: Page) {
  await button(page, '확인').click()
  await button(page, '로그인').click()
  await button(page, 'Login with Google').click()
  await page.getByRole('button', { name: '하루한곡 much candy' }).click()
}

test('a post can be commented on, scrapped and reported, and a blocked author disappears from the board', async ({
  page,
  openApp,
}) => {
  await openApp(page, { link: 'community/board_detail/1' })
  const post = page.getByRole('button', { name: '첫 공연 가시는 분들께' })
  await expect(post).toContainText('조회수 176')
  await post.click()
  // The view just made is counted: 176 on the board becomes 177 here.
  await expect(page.getByText('조회수: 177')).toBeVisible()
  await expect(page.getByRole('button', { name: '새벽정원 겨울 투어 예매' })).toBeVisible()

  await button(page, '댓글 쓰기').click()
  await signIn(page)
  await button(page, '댓글 쓰기').click()
  const field = page.getByPlaceholder('댓글을 남겨주세요.')
  // A forbidden word. The comment is refused with a message, which has to be confirmed before the
  // field can be used again.
  await field.fill('금칙어')
  await field.press('Enter')
  await button(page, '확인').click()
  await field.fill('표부터 챙길게요')
  const sheet = page.getByRole('dialog', { name: '댓글' })
  // Going back closes the sheet but not the post, and the unsent text must be there when the sheet
  // opens again.
  await page.goBack()
  await expect(sheet).toHaveCount(0)
  await button(page, '댓글 쓰기').click()
  await expect(field).toHaveValue('표부터 챙길게요')
  await field.press('Enter')
  await expect(sheet.getByRole('article')).toContainText('표부터 챙길게요')
  // Users may cheer twice with the same text.
  await field.fill('표부터 챙길게요')
  await field.press('Enter')
  await expect(sheet.getByRole('article')).toHaveCount(2)
  await button(page, '더보기').first().click()
  await page.getByRole('menuitem', { name: '삭제' }).click()
  // Escape answers only the question: nothing is deleted, and the sheet stays open.
  await page.keyboard.press('Escape')
  await expect(page.getByText('댓글을 삭제하시겠습니까?')).toHaveCount(0)
  await expect(sheet).toBeVisible()
  await page.goBack()
  await expect(sheet).toHaveCount(0)
  // The page of the post shows both comments too, so closing the sheet has lost nothing.
  await expect(page.getByRole('article').filter({ hasText: '표부터 챙길게요' })).toHaveCount(2)
  await expect(page.getByText('댓글: 2')).toBeVisible()
  await button(page, '스크랩').click()

  await button(page, '더보기').first().click()
  await page.getByRole('menuitem', { name: '신고하기' }).click()
  await page.getByLabel('불쾌한 게시글').check()
  await page.getByLabel('사용자 차단').check()
  await button(page, '신고하기').click()

  // After the report the app is back on the board, as the post itself is now hidden.
  await expectTitle(page, '서하린')
  // Waits for the posts of others. On a board that is still empty, the next check would pass
  // without proving anything.
  await expect(page.getByText('지하철 광고 문구').last()).toBeVisible()
  await expect(page.getByText('하늘우체통')).toHaveCount(0)
})

test('the board search offers recent searches after a restart, and its results keep their scroll position', async ({
  page,
  openApp,
}) => {
  await openApp(page, { link: 'community/board_detail/1' })
  await button(page, '검색').click()
  const field = page.getByPlaceholder('제목을 입력해주세요.')
  // Typing 바다 passes through 받: the consonant ㄷ first closes the syllable, and the next vowel then
  // takes it over. Such a half-typed query must not stay among the recent searches.
  await field.fill('없는 받')
  await expect(button(page, '없는 받')).toBeVisible()
  await field.fill('없는 바다')
  await expect(button(page, '없는 바다')).toBeVisible()
  await expect(button(page, '없는 받')).toHaveCount(0)
  // 75 characters. The button that deletes such a search must still be wholly on screen.
  const long = '없는 파도'.repeat(15)
  await field.fill(long)
  await expect(button(page, `삭제 ${long}`)).toBeInViewport({ ratio: 1 })
  await field.fill('일기')
  const last = page.getByText('9번째 관람 일기', { exact: true })
  // The list grows while it is scrolled, so one turn of the wheel may not reach the post. The
  // short timeout makes each failed attempt lead quickly to the next turn.
  await expect(async () => {
    await page.mouse.move(200, 500)
    await page.mouse.wheel(0, 4_000)
    await expect(last).toBeVisible({ timeout: 200 })
  }).toPass()
  await last.click()
  await expectTitle(page, '9번째 관람 일기')
  await button(page, '뒤로').click()
  // Nothing scrolls here: the list itself has to return to the place where the user left it.
  await expect(last).toBeInViewport()

  // Leaves the app entirely, so that opening it again is a restart and the recent searches have to
  // come from storage.
  await page.goto('about:blank')
  await openApp(page, { link: 'community/board_detail/1' })
  await button(page, '검색').click()
  await button(page, '일기').click()
  await expect(page.getByText('10번째 관람 일기', { exact: true })).toBeVisible()
})

test('the list of own posts asks for a login when the session ends in another tab', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'community/home' })
  await button(page, '마이').click()
  await button(page, '내가 쓴 글').click()
  await expect(page.getByText('지하철 광고 문구')).toBeVisible()
  const tab = await page.context().newPage()
  await tab.goto(`${world.address}/app/`)
  // The browser announces the removal to the other tabs by a storage event, but not to the tab
  // that made it. The first tab has to react without a tap or a reload.
  await tab.evaluate(() => localStorage.removeItem('secure.session'))
  await expect(page.getByText('로그인이 필요합니다')).toBeVisible()
  await button(page, '뒤로').click()
  await button(page, '로그인하기').click()
  await expect(button(page, '로그인')).toBeVisible()
})

test('an open board updates the age of its posts, and loads new posts on return from a post', async ({
  page,
  world,
  openApp,
}) => {
  // Has to come before the app starts, so that its dates and timers use the clock of the test.
  await page.clock.install()
  await openApp(page, { link: 'community/board_detail/1' })
  const post = page.getByRole('button', { name: '첫눈 무대' })
  // Takes the hours out of a text such as `3시간 전`, which gives 3.
  const age = async () => Number(/(\d+)시간 전/.exec(await post.innerText())![1])
  const before = await age()
  // A pending response would set the application's clock back to the server's time.
  await page.waitForLoadState('networkidle')
  await page.clock.fastForward('02:00:00')
  // The page is not reloaded, so the open board has to renew the age by itself.
  await expect.poll(age).toBe(before + 2)

  await post.click()
  await expectTitle(page, '첫눈 무대 마지막 소절 들으신 분')
  const { headers, userId } = await apiCredentials(page, world.address, 'rich')
  const data = { board_id: 'artist-1', user_id: userId, title: '방금 앙코르가 나왔어요' }
  // Goes straight to the server. The app can learn of the post only by loading the board again.
  await page.request.post(`${world.address}/rest/v1/posts`, { headers, data })
  await button(page, '뒤로').click()
  await expect(page.getByText('방금 앙코르가 나왔어요')).toBeVisible()
})

test('a post with an image, a link and a file can be published, but not with a forbidden word', async ({
  page,
  openApp,
}) => {
  await openApp(page, { link: 'community/board_detail/1' })
  await page.getByRole('tab', { name: '하린이 부른 노래들' }).click()
  await button(page, '게시글 작성').click()
  await signIn(page)
  await button(page, '게시글 작성').click()

  const heading = page.getByPlaceholder('제목을 입력해주세요.')
  await heading.fill('금칙어')
  // Enter moves the focus from the title to the text, which receives the keys typed next.
  await heading.press('Enter')
  await page.keyboard.type('무대 ')
  // Applies to what is typed from now on, so only the second word becomes bold.
  await button(page, '굵게').click()
  await page.keyboard.type('사진')
  const size = page.viewportSize()!
  // On a small phone with an open keyboard five lines have to stay visible.
  await page.setViewportSize({ width: 360, height: 308 })
  const text = page.getByRole('textbox', { name: '내용을 입력해주세요.' })
  // Five lines of 26 pixels make 130.
  await expect.poll(async () => (await text.boundingBox())?.height).toBeGreaterThan(5 * 26)
  await page.setViewportSize(size)
  for (const [tool, file] of [
    ['사진', 'public/app_icon_128.png'],
    ['파일 첨부', 'README.md'],
  ] as const) {
    // Starts waiting before the tap, as the event could otherwise pass unnoticed.
    const choosing = page.waitForEvent('filechooser')
    await button(page, tool).click()
    await (await choosing).setFiles(file)
  }
  // Leaving the editor must keep the draft, including its attached file.
  await button(page, '뒤로').click()
  await button(page, '게시글 작성').click()
  await expect(page.getByText('README.md')).toBeVisible()
  await button(page, '링크 삽입').click()
  // The address is typed without a scheme and must still become a link card in the published post.
  await page.getByRole('textbox', { name: '링크 삽입' }).fill('tickets.example/dawn-garden')
  await page.keyboard.press('Enter')
  // The title is still the forbidden word, so this attempt is refused. Changing the title is
  // enough for the next one, because the text and its attachments are kept.
  await button(page, '게시').click()
  await expect(page.getByText('부적절한 내용 포함')).toBeVisible()
  await button(page, '확인').click()
  await heading.fill('첫눈 무대에서')
  await button(page, '게시').click()

  // The panel with the posts of all boards is mounted too, and may load first.
  await page.locator('[role=tabpanel]:not([inert])').getByText('첫눈 무대에서').click()
  // Bold text may be a b element or carry a class. Either will do.
  await expect(page.locator('b', { hasText: '사진' }).or(page.locator('.font-bold', { hasText: '사진' }))).toBeVisible()
  await expect(page.getByRole('button', { name: '새벽정원 겨울 투어 예매' })).toBeVisible()
  const picture = page.locator('article img[src*="/post/image/"]')
  // The natural width is 0 until the picture has loaded, so 128 shows that the uploaded file can
  // be fetched and decoded.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(128)
  await expect(page.getByRole('button', { name: 'README.md' })).toBeVisible()
  await button(page, '뒤로').click()
  // The refused attempt has left no post on the board.
  await expect(page.getByText('금칙어')).toHaveCount(0)
})

test('a translated comment stays translated in the comment sheet and after a reply', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'community/board_detail/1', language: 'en' })
  await page.getByRole('button', { name: '첫눈 무대' }).click()
  const comment = page.getByRole('article').filter({ hasText: '14번째로 다시 듣는 중이에요.' })
  await button(page, 'View translations').first().click()
  await expect(comment).toContainText('[en] 14번째로')
  await comment.getByRole('button', { name: /^Reply/ }).click()
  const sheet = page.getByRole('dialog')
  await expect(sheet).toContainText('[en] 14번째로')
  await sheet.getByRole('textbox').fill('Same here')
  await sheet.getByRole('textbox').press('Enter')
  await expect(sheet.getByRole('article').filter({ hasText: 'Same here' })).toBeVisible()
  await expect(sheet).toContainText('[en] 14번째로')
  // The choice works in the other direction as well: the original chosen in the sheet must also
  // show on the page behind it.
  await sheet.getByRole('button', { name: 'View original' }).click()
  await page.keyboard.press('Escape')
  await expect(sheet).toHaveCount(0)
  await expect(comment).not.toContainText('[en]')
  await button(page, 'Back').click()
  await expect(button(page, 'Create a post')).toBeVisible()
})

test('an artist without boards offers the search, but no new post', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'community/board_detail/14', language: 'en' })
  // Shows that loading has finished. Before that, a missing button would mean nothing.
  await expect(page.getByText('No boards available')).toBeVisible()
  await expect(button(page, 'Search')).toBeVisible()
  await expect(button(page, 'Create a post')).toHaveCount(0)
})

test('sending a comment loads those of other users without moving the list, and an unsent one keeps its text', async ({
  page,
  world,
  openApp,
}) => {
  // A second phone with its own storage, since two users cannot be signed in within one context.
  const other = await (await page.context().browser()!.newContext()).newPage()
  const field = (phone: Page) => phone.getByPlaceholder('댓글을 남겨주세요.')
  // Looks only in the sheet, because the page behind it may show the same comments.
  const comment = (phone: Page, text: string) =>
    phone.getByRole('dialog').getByRole('article').filter({ hasText: text })
  const send = async (phone: Page, text: string) => {
    await field(phone).fill(text)
    await field(phone).press('Enter')
    // The field is emptied only when the comment has been accepted; after a refusal it keeps the
    // text, as the end of this test shows.
    await expect(field(phone)).toHaveValue('')
  }
  for (const [phone, user] of [
    [page, 'rich'],
    [other, 'mika'],
  ] as const) {
    await signInBeforeStart(phone, world.address, user)
    await openApp(phone, { link: 'community/board_detail/1' })
    await phone.getByRole('button', { name: '첫 공연 가시는 분들께' }).click()
    await button(phone, '댓글 쓰기').click()
  }
  // One after the other, which fixes their order and makes the list long enough to scroll.
  for (const number of [1, 2, 3, 4, 5, 6, 7, 8]) await send(other, `${number}번 출구예요`)
  // The eight comments were written after this sheet had been opened. Sending one brings them in.
  await send(page, '곧 도착해요')
  await expect(comment(page, '8번 출구예요')).toBeVisible()
  await send(other, '기다릴게요')
  await expect(comment(other, '곧 도착해요')).toBeVisible()

  const startReply = (phone: Page) => comment(phone, '2번 출구예요').getByRole('button', { name: /^답글/ }).click()
  await startReply(other)
  await send(other, '여기 있어요')
  // The wheel acts on what is under the pointer, so the pointer goes over the list first.
  await page.mouse.move(200, 500)
  await page.mouse.wheel(0, 2_000)
  await startReply(page)
  // The distance from the top of the window, rounded so that fractions of a pixel do not count.
  const top = async (text: string) => Math.round((await comment(page, text).boundingBox())!.y)
  const before = await top('2번 출구예요')
  await send(page, '거기서 봐요')
  await expect(comment(page, '여기 있어요')).toBeVisible()
  // Both replies and a new comment have been added, yet the comment on screen has not moved.
  expect(await top('2번 출구예요')).toBe(before)
  // The comment that was loaded meanwhile waits above the visible ones.
  await page.mouse.wheel(0, -2_000)
  await expect(comment(page, '기다릴게요')).toBeInViewport()

  // The reply is inserted above the comments on screen, because its author has scrolled down.
  await comment(page, '8번 출구예요').getByRole('button', { name: /^답글/ }).click()
  await page.mouse.wheel(0, 300)
  await expect(comment(page, '기다릴게요')).not.toBeInViewport()
  // The fifth comment stands below the eighth, so a reply inserted there would push it down if the
  // list did not correct its scroll position.
  const beforeReply = await top('5번 출구예요')
  await send(page, '8번이 가까워요')
  expect(await top('5번 출구예요')).toBe(beforeReply)

  // If the user blocks the author to whom they reply, the text becomes a comment of its own.
  await startReply(page)
  await field(page).fill('혼자 다녀올게요')
  await comment(page, '2번 출구예요').getByRole('button', { name: '더보기' }).click()
  await page.getByRole('menuitem', { name: '신고하기' }).click()
  await page.getByLabel('불쾌한 게시글').check()
  await page.getByLabel('사용자 차단').check()
  await button(page, '신고하기').click()
  await expect(page.getByText('신고가 완료되었습니다.')).toBeVisible()
  await expect(comment(page, '2번 출구예요')).toHaveCount(0)
  await field(page).press('Enter')
  await expect(comment(page, '혼자 다녀올게요')).toBeVisible()

  // The author unpublishes and then deletes the post while a comment is being written.
  const { headers } = await apiCredentials(page, world.address, 'haneul')
  // Selects the post by its title, which has to be encoded for a URL.
  const post = `${world.address}/rest/v1/posts?title=eq.${encodeURIComponent('첫 공연 가시는 분들께')}`
  await page.request.patch(post, { headers, data: { is_temporary: true } })
  await field(page).fill('다음에도 같이 가요')
  await field(page).press('Enter')
  await expect(page.getByText('게시글을 찾을 수 없습니다.').last()).toBeVisible()
  // The post is published again but marked as deleted, so the second refusal can only be due to
  // the deletion. Each case has its own message.
  await page.request.patch(post, { headers, data: { is_temporary: false, deleted_at: new Date().toISOString() } })
  await field(page).press('Enter')
  await expect(page.getByText('작성자가 삭제한 게시물입니다.').last()).toBeVisible()
  // Neither refusal costs the user the text.
  await expect(field(page)).toHaveValue('다음에도 같이 가요')
})

test('a link card shows a long URL whole, also in a language with tall characters', async ({ page, openApp }) => {
  await openApp(page, { link: 'post/post-8', language: 'my' })
  const url = page.getByText('https://tickets.example/dawn-garden')
  await url.scrollIntoViewIfNeeded()
  // With a ratio of 1 the check fails if any part of the URL is cut off.
  await expect(url).toBeInViewport({ ratio: 1 })
})
