import { expect, expectReadable, stayedSignedIn, test, type Page } from './journey'

// Every screen once, with the eyes of a screen reader: names, roles, order and contrast.

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

test('the votes can be read by everybody', async ({ page, world, openApp }) => {
  await stayedSignedIn(page, world.address)
  await openApp(page)
  await page.getByRole('region', { name: '현재 진행중인 투표' }).getByRole('listitem').first().waitFor()
  await expectReadable(page)

  await page.getByRole('navigation').getByRole('button', { name: '투표' }).click()
  await page.getByRole('button', { name: 'PIC CHART' }).waitFor()
  await expectReadable(page)
})

test('posts and what is said about them can be read by everybody', async ({ page, world, openApp }) => {
  await stayedSignedIn(page, world.address)
  await openApp(page, { link: 'community/home' })
  const post = page.getByRole('button', { name: '첫눈 무대 마지막 소절 들으신 분' })
  await post.waitFor()
  await expectReadable(page)

  await button(page, '게시판으로 이동').click()
  await page.getByRole('tab', { name: '하린이 부른 노래들' }).waitFor()
  await post.click()
  await button(page, '댓글 쓰기').waitFor()
  // The larger banner of this place could not be seen whole on a phone, so that none would show.
  await expect(page.getByText('320 × 50')).toBeVisible()
  await expectReadable(page)

  await button(page, '댓글 쓰기').click()
  await page.getByRole('dialog', { name: '댓글' }).getByRole('article').first().waitFor()
  await expectReadable(page)
  await button(page, '더보기').first().click()
  await page.getByRole('menuitem', { name: '신고하기' }).click()
  await page.getByRole('radio', { name: '기타' }).check()
  await expectReadable(page)
})

test("boards, the editor and what is one's own can be used by everybody", async ({ page, world, openApp }) => {
  await stayedSignedIn(page, world.address)
  await openApp(page, { link: 'community/board_detail/1' })
  await page.getByRole('button', { name: '첫 공연 가시는 분들께' }).waitFor()
  await expectReadable(page)
  await button(page, '게시글 작성').click()
  await page.getByRole('toolbar').getByRole('button', { name: '굵게' }).waitFor()
  await expectReadable(page)
  await button(page, '뒤로').click()
  await button(page, '검색').click()
  await page.getByPlaceholder('제목을 입력해주세요.').fill('첫눈')
  await page.getByRole('heading', { name: '검색 결과' }).waitFor()
  await expectReadable(page)

  const tabs = page.getByRole('navigation')
  await tabs.getByRole('button', { name: '게시판' }).click()
  await page.getByRole('heading', { name: '고은별' }).waitFor()
  await expectReadable(page)
  await tabs.getByRole('button', { name: '마이' }).click()
  await expectReadable(page)
  await button(page, '내가 쓴 댓글').click()
  await page.getByText('마지막에 웃는 것까지 완벽했어요.').waitFor()
  await expectReadable(page)
})

test('readings can be read by everybody', async ({ page, world, openApp }) => {
  await stayedSignedIn(page, world.address)
  await openApp(page, { link: 'community/board_detail/1' })
  await button(page, '내 아티스트의 운세').click()
  await page.getByRole('tab', { name: '월별 운세' }).waitFor()
  await expectReadable(page)
  await button(page, '닫기').click()

  await button(page, '나와의 궁합').click()
  const reading = page.getByRole('button', { name: '박자가 맞는 사이' })
  await reading.waitFor()
  await expectReadable(page)
  await button(page, '✨ 궁합이란?').click()
  await page.getByRole('heading', { name: '한국의 전통 문화' }).waitFor()
  await expectReadable(page)
  await button(page, '확인').click()
  await reading.click()
  await page.getByText('약속을 오래 기억하는 사람').waitFor()
  await expectReadable(page)
})

test('a reading can be asked for by everybody', async ({ page, world, openApp }) => {
  await stayedSignedIn(page, world.address)
  await openApp(page, { link: 'community/board_detail/1' })
  await button(page, '나와의 궁합').click()
  await button(page, '새 궁합 보기').click()
  await button(page, '서하린 루미나').waitFor()
  await expectReadable(page)
  await button(page, '서하린 루미나').click()
  await page.getByRole('checkbox').waitFor()
  await expectReadable(page)
})
