/*
 * Walks through the app's pages, dialogs and menus and runs `expectAccessible` on the states it
 * reaches. Apart from the sign-up test, the tests sign in before the start. The usual step is to
 * open something, wait for content that proves it has loaded, and then check, since a check made
 * too early would see a skeleton or the previous page. Several tests also operate controls by
 * keyboard and then expect the focus on the control that opened the closed overlay or page.
 */
import { expect, expectAccessible, signInBeforeStart, test, type Page } from './journey'

// Checks every screen once for users of screen readers and keyboards: names, roles, contrast and focus.

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

test('the home and the vote list are accessible', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address)
  await openApp(page)
  // The save buttons come with the loaded content, so waiting for one keeps the check from running
  // on an empty home.
  await button(page, '저장').first().waitFor()
  await expectAccessible(page)

  await page.getByRole('navigation').getByRole('button', { name: '투표' }).click()
  await page.getByRole('button', { name: 'PIC CHART' }).waitFor()
  await expectAccessible(page)
})

test('the vote page and its dialogs are accessible, and a vote needs only the keyboard', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'vote/detail/1' })
  // A locator is looked up anew at each use, so this one still works after the dialogs below have
  // opened and closed.
  const candidate = page.getByRole('button', { name: '서하린' })
  await candidate.waitFor()
  await expectAccessible(page)
  await button(page, '지하철 응원 광고 2주').click()
  // The dialog can be there before its content. Its first heading shows that there is something to
  // check.
  await page.getByRole('dialog', { name: '지하철 응원 광고 2주' }).getByRole('heading').first().waitFor()
  await expectAccessible(page)
  await page.keyboard.press('Escape')

  await button(page, '아티스트 요청').click()
  const request = page.getByRole('dialog', { name: '투표 후보 신청' })
  await request.getByText('승인됨').first().waitFor()
  await expectAccessible(page)
  // Typing alone starts the search, without a submit. The button to apply belongs to a result, so
  // its appearance ends the wait.
  await request.getByRole('textbox').fill('a')
  await request.getByRole('button', { name: '신청' }).first().waitFor()
  await expectAccessible(page)
  await page.keyboard.press('Escape')
  // The dialog must be gone before the candidate gets a key, or the key press could meet a page
  // that is still covered.
  await expect(request).toBeHidden()

  // The rest uses only the keyboard.
  await candidate.press('Enter')
  await page.getByRole('textbox', { name: '투표 수' }).fill('10')
  await expectAccessible(page)
  await page.keyboard.press('Enter')
  await page.getByRole('dialog', { name: '투표 완료' }).waitFor()
  await expectAccessible(page)
  await page.keyboard.press('Escape')
  // After the vote, the focus must be back on the candidate that opened the dialog. Otherwise a
  // keyboard user would have to start again from the top of the page.
  await expect(candidate).toBeFocused()
})

test('votes with milestones, upcoming votes, videos, the vote history and bookmarks are accessible', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'vote/detail/4?type=achieve' })
  const milestones = page.getByRole('dialog', { name: '2개의 목표' })
  await milestones.waitFor()
  await expectAccessible(page)
  // Nothing is pressed here: the dialog has to close by itself, and the assertion waits for that.
  // The page below it is checked afterwards.
  await expect(milestones).toBeHidden()
  await page.getByRole('button', { name: '46,210' }).waitFor()
  await expectAccessible(page)
  await button(page, '뒤로').click()

  const tabs = page.getByRole('navigation')
  await tabs.getByRole('button', { name: '투표' }).click()
  await button(page, '투표, 진행중').click()
  await page.getByRole('menuitemradio', { name: '예정됨' }).click()
  // The paging buttons appear with the upcoming votes, so they show that the filter has been
  // applied and the list has loaded.
  await button(page, '다음 페이지').first().waitFor()
  await expectAccessible(page)
  await tabs.getByRole('button', { name: '미디어' }).click()
  await page.getByRole('article').first().waitFor()
  await expectAccessible(page)

  await button(page, '내 페이지').click()
  await button(page, '나의 투표 이력').click()
  // Lists render their entries as articles, so the first one marks the end of loading here and in
  // the other lists of this file.
  await page.getByRole('article').first().waitFor()
  await expectAccessible(page)
  await button(page, '뒤로').click()
  await page.getByRole('heading', { name: '내 아티스트' }).click()
  await button(page, '북마크: 서하린').waitFor()
  await expectAccessible(page)
})

test('posts, their comments and the report dialog are accessible', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'community/home' })
  // The same post is listed on the community home and on the board, so this locator serves for
  // both.
  const post = page.getByRole('button', { name: '첫눈 무대 마지막 소절 들으신 분' })
  await post.waitFor()
  await expectAccessible(page)

  await button(page, '게시판으로 이동').click()
  // The tab exists on the board but is not awaited on the home, so it shows that the page has
  // changed before the post is clicked.
  await page.getByRole('tab', { name: '하린이 부른 노래들' }).waitFor()
  await post.click()
  await button(page, '댓글 쓰기').waitFor()
  // The larger banner ad would not fit on a phone's screen here, and would not be shown at all.
  await expect(page.getByText('320 × 50')).toBeVisible()
  await expectAccessible(page)

  await button(page, '댓글 쓰기').click()
  await page.getByRole('dialog', { name: '댓글' }).getByRole('article').first().waitFor()
  await expectAccessible(page)
  // Every comment may have such a button, and a locator with several matches would fail on click,
  // hence `first`.
  const more = button(page, '더보기').first()
  await more.click()
  await page.getByRole('menu').waitFor()
  await expectAccessible(page)
  await page.keyboard.press('Escape')
  await expect(page.getByRole('menu')).toBeHidden()
  // The menu was opened by a click and closed by Escape. The focus must return to its button, from
  // which Enter opens it again.
  await expect(more).toBeFocused()
  await more.press('Enter')
  await page.getByRole('menuitem', { name: '신고하기' }).click()
  // Choosing the reason for other cases brings the dialog into its last state before the check.
  await page.getByRole('radio', { name: '기타' }).check()
  await expectAccessible(page)
})

test('boards, the post editor, the board search and own comments are accessible', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'community/board_detail/1' })
  await page.getByRole('button', { name: '첫 공연 가시는 분들께' }).waitFor()
  await expectAccessible(page)
  await button(page, '게시글 작성').click()
  // The toolbar belongs to the editor, so its bold button shows that the editor itself has loaded
  // and not just the page around it.
  await page.getByRole('toolbar').getByRole('button', { name: '굵게' }).waitFor()
  await expectAccessible(page)
  await button(page, '뒤로').click()
  await button(page, '검색').click()
  // Filling the field is enough: the heading of the results is awaited without pressing Enter.
  await page.getByPlaceholder('제목을 입력해주세요.').fill('첫눈')
  await page.getByRole('heading', { name: '검색 결과' }).waitFor()
  await expectAccessible(page)

  const tabs = page.getByRole('navigation')
  await tabs.getByRole('button', { name: '게시판' }).click()
  await page.getByRole('heading', { name: '고은별' }).waitFor()
  await expectAccessible(page)
  await tabs.getByRole('button', { name: '마이' }).click()
  await expectAccessible(page)
  await button(page, '내가 쓴 댓글').click()
  // Waits for the text of one of the user's comments, because the page's frame would also appear
  // with an empty list.
  await page.getByText('마지막에 웃는 것까지 완벽했어요.').waitFor()
  await expectAccessible(page)
})

test('fortunes and readings are accessible', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'community/board_detail/1' })
  await button(page, '내 아티스트의 운세').click()
  await page.getByRole('tab', { name: '월별 운세' }).waitFor()
  await expectAccessible(page)
  // The fortune covers the board, and the button for the readings is on the board, so the fortune
  // has to be closed first.
  await button(page, '닫기').click()

  await button(page, '나와의 궁합').click()
  // This is a finished reading in the list. It is opened last, after the explanation has been
  // checked and closed.
  const reading = page.getByRole('button', { name: '박자가 맞는 사이' })
  await reading.waitFor()
  await expectAccessible(page)
  await button(page, '✨ 궁합이란?').click()
  await page.getByRole('heading', { name: '한국의 전통 문화' }).waitFor()
  await expectAccessible(page)
  await button(page, '확인').click()
  await reading.click()
  await page.getByText('약속을 오래 기억하는 사람').waitFor()
  await expectAccessible(page)
})

test('the store and its dialogs are accessible, and a purchase needs only the keyboard', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page)
  // More than one button can have this name, and a click needs a single match, so the last one is
  // taken.
  await button(page, '상점').last().click()
  const price = button(page, '₩7,500')
  await price.waitFor()
  await expectAccessible(page)
  // From the price to the confirmation, each step is an Enter on the focused button: the price,
  // the purchase, the payment and the closing of the result.
  await price.press('Enter')
  await button(page, '구매').press('Enter')
  await button(page, 'Pay').press('Enter')
  await page.getByRole('dialog', { name: '캔디가 적립됐어요!' }).waitFor()
  await expectAccessible(page)
  await button(page, '확인').press('Enter')
  await button(page, '소멸 예정 캔디 안내').press('Enter')
  await page.getByRole('heading', { name: '소멸 정책 안내' }).waitFor()
  await expectAccessible(page)
  await page.keyboard.press('Escape')
  // Escape closes the dialog about expiring candy, and the focus has to return to the button that
  // opened it.
  await expect(button(page, '소멸 예정 캔디 안내')).toBeFocused()
})

test('free candy, notifications and the candy history are accessible', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address)
  await openApp(page)
  await button(page, '상점').last().click()
  await page.getByRole('tab', { name: '무료 충전소' }).click()
  await expectAccessible(page)
  // `nth` counts from zero, so this is the second of the buttons that start an ad.
  const watchButton = button(page, '시청').nth(1)
  await watchButton.press('Enter')
  const player = page.locator('video')
  // Before the video has started, leaving needs no confirmation.
  await expect.poll(() => player.evaluate(({ currentTime }: HTMLVideoElement) => currentTime)).toBeGreaterThan(0)
  // With the video running, Escape must not close the player at once but ask first. Confirming
  // then closes it and returns the focus to the button.
  await page.keyboard.press('Escape')
  await page.getByRole('dialog', { name: '광고를 닫을까요?' }).waitFor()
  await expectAccessible(page)
  await button(page, '확인').press('Enter')
  await expect(watchButton).toBeFocused()

  await button(page, '알림함, 4').press('Enter')
  await button(page, '모두 읽기').waitFor()
  await expectAccessible(page)
  await page.keyboard.press('Escape')
  await button(page, '내 페이지').press('Enter')
  await button(page, '캔디 내역').press('Enter')
  await page.getByRole('article').first().waitFor()
  await expectAccessible(page)
})

test('the form for a new reading is accessible', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'community/board_detail/1' })
  await button(page, '나와의 궁합').click()
  await button(page, '새 궁합 보기').click()
  await page.getByRole('checkbox').waitFor()
  await expectAccessible(page)
})

test('galleries, albums and the image viewer are accessible', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address, 'admin')
  await openApp(page, { link: 'post/post-1' })
  await button(page, 'PIC').click()
  // The vote of this title also appears on other pages, so the search is limited to the home of
  // this portal.
  await page.locator('[data-page=PicHomePage]').getByRole('heading', { name: '12월 첫눈 같은 목소리' }).waitFor()
  await expectAccessible(page)
  await button(page, '서하린').click()
  await button(page, '한이솔').waitFor()
  await expectAccessible(page)
  await page.keyboard.press('Escape')

  await button(page, '겨울 화보 뒷이야기').click()
  const article = page.getByRole('article').first()
  // Searching within the first article keeps the click away from buttons of the same name in other
  // posts.
  await article.getByRole('button', { name: '라이브러리 저장' }).first().click()
  await button(page, '새 앨범 추가').click()
  await page.getByRole('textbox', { name: '앨범명' }).waitFor()
  await expectAccessible(page)
  // Cancelling leads from the new album back to the list of albums, which is checked once more
  // before Escape closes it.
  await button(page, '취소').click()
  await expectAccessible(page)
  await page.keyboard.press('Escape')
  await article.getByRole('button', { name: '사진 1' }).click()
  await button(page, '닫기').waitFor()
  await expectAccessible(page)
})

test('the keyboard opens pages and scrolls lists, and going back restores the focus', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page)
  // Limiting the search to the region of running votes avoids a match with the same title
  // elsewhere on the home.
  const vote = page
    .getByRole('region', { name: '현재 진행중인 투표' })
    .getByRole('button', { name: /첫눈 같은 목소리/ })
  await vote.press('Enter')
  await button(page, '뒤로').waitFor()
  // The first Tab on a new page must reach its back button, which shows that the focus moved along
  // with the page instead of staying on the old one.
  await page.keyboard.press('Tab')
  await expect(button(page, '뒤로')).toBeFocused()
  await page.keyboard.press('Enter')
  await expect(vote).toBeFocused()

  await button(page, '내 페이지').press('Enter')
  await button(page, '나의 투표 이력').press('Enter')
  const latestVote = page.getByRole('article').first()
  await latestVote.waitFor()
  // The position before scrolling is the reference: the entry must later have a smaller y, which
  // means it has moved up.
  const place = await latestVote.boundingBox()
  // Focusing the sort button by script gives Tab a known starting point, from which one step leads
  // into the list. PageDown then scrolls whatever contains the focus.
  await button(page, '나의 투표 이력, 최신순').focus()
  await page.keyboard.press('Tab')
  await page.keyboard.press('PageDown')
  // An entry without a box counts as -1. If it started at y = 200, both a scrolled position of
  // -300 and that -1 would pass.
  await expect.poll(async () => (await latestVote.boundingBox())?.y ?? -1).toBeLessThan(place!.y)
  await page.keyboard.press('Escape')
  // Two buttons were pressed to get here, and the focus is expected on the first one, which is
  // still on the page after Escape.
  await expect(button(page, '내 페이지')).toBeFocused()
})

test('every page of the drawer is accessible', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address, 'admin')
  await openApp(page)
  await button(page, '내 페이지').click()
  await page.getByText('1,000').waitFor()
  await expectAccessible(page)
  // Each pair holds the name of a menu entry and a text that appears once its page has loaded.
  for (const [entry, part] of [
    ['공지사항', '연말 투표 일정과 결과 발표 안내'],
    ['자주 묻는 질문', '코튼캔디는 언제 사라지나요?'],
    ['설정', '현재 버전 1.0.0'],
    ['관리자', 'Reset & Reload GDPR'],
  ] as const) {
    await button(page, entry).click()
    // `all()` in the loop below returns the present matches without waiting. Before the content is
    // there it could return none, and the cards would be checked closed or not at all.
    await page.getByText(part).waitFor()
    // Not those of the previous page, which is removed only after the transition.
    for (const card of await page.locator('[data-page]:not([inert]) summary').all()) await card.click()
    await expectAccessible(page)
    // The next entry is in the menu, so each round must end there.
    await button(page, '뒤로').click()
  }
  await button(page, '한국어').click()
  await page.getByRole('button', { name: 'Español' }).waitFor()
  await expectAccessible(page)
  await page.keyboard.press('Escape')

  await button(page, '쿼르비 운영팀').click()
  // An assigned nickname is valid, even if users could not choose it.
  await expect(page.getByRole('textbox', { name: '닉네임을 입력해주세요.' })).toHaveAttribute('aria-invalid', 'false')
  await expectAccessible(page)
  await button(page, '이용약관').click()
  // The terms can be read in another language than the app's, and the check runs on the English
  // text.
  await page.getByRole('radio', { name: 'English' }).click()
  await expectAccessible(page)
  await button(page, '뒤로').click()
  await button(page, '회원탈퇴').click()
  await button(page, '탈퇴하기').waitFor()
  await expectAccessible(page)
})

// This test does not sign in beforehand, so the menu offers the login.
test('sign-up and support inquiries are accessible', async ({ page, openApp }) => {
  await openApp(page)
  await button(page, '내 페이지').click()
  await button(page, '로그인해 주세요').waitFor()
  await expectAccessible(page)
  await button(page, '로그인해 주세요').click()
  await button(page, '로그인').waitFor()
  await expectAccessible(page)
  await button(page, '로그인').click()
  await button(page, 'Login with Google').waitFor()
  await expectAccessible(page)
  await button(page, 'Login with Google').click()
  // Choosing this account leads to the two consents, which must both be accepted before the
  // journey goes on.
  await page.getByRole('button', { name: '새로온별' }).click()
  await page.getByRole('heading', { name: '이용약관 동의' }).waitFor()
  await expectAccessible(page)
  await button(page, '동의').click()
  // Both consent pages have a button of the same name. Without this wait, the second click could
  // hit the first page again.
  await page.getByRole('heading', { name: '개인정보 수집 및 이용 동의' }).waitFor()
  await button(page, '동의').click()
  await button(page, '확인').click()

  await button(page, 'QnA').click()
  await page.getByText('문의 내역이 없습니다').waitFor()
  await expectAccessible(page)
  await button(page, '문의 등록').click()
  // The button that opens the form and the one that submits it share a name, so the search has to
  // stay within the form.
  const form = page.locator('form')
  // Submitting the empty form brings up the validation errors, so that they are part of the check.
  // The title filled in later has 13 characters, more than the minimum of 5.
  await form.getByRole('button', { name: '문의 등록' }).click()
  await expect(page.getByText('제목은 최소 5자 이상')).toBeVisible()
  await expectAccessible(page)
  // Only the start of the name is matched, so the locator does not depend on what follows the
  // label.
  await form.getByRole('button', { name: /^카테고리/ }).click()
  await page.getByRole('menu').getByText('캔디').waitFor()
  await expectAccessible(page)
  await page.getByRole('menu').getByText('캔디').click()
  await form.getByRole('textbox', { name: '제목' }).fill('광고 뒤에 캔디가 없어요')
  await form.getByRole('button', { name: '문의 등록' }).click()
  await page.getByRole('button', { name: /^광고 뒤에 캔디가 없어요/ }).click()
  await page.getByRole('textbox', { name: '메시지를 입력하세요' }).waitFor()
  await expectAccessible(page)
})
