import { expect, signInBeforeStart, test, type Page } from './journey'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last()

/** Taps twice at the same position, whatever is there at the second tap. */
async function doubleTap(page: Page, name: string, gap = 300) {
  await button(page, name).click({ trial: true })
  const { x, y, width, height } = (await button(page, name).boundingBox())!
  await page.mouse.click(x + width / 2, y + height / 2)
  await page.waitForTimeout(gap)
  await page.mouse.click(x + width / 2, y + height / 2)
}

test('a double tap opens the drawer or the warning before an account is deleted, and presses nothing in them', async ({
  page,
  world,
  openApp,
}) => {
  await page.setViewportSize({ width: 360, height: 568 })
  await signInBeforeStart(page, world.address)
  await openApp(page)
  await doubleTap(page, '내 페이지')
  await button(page, '하루한곡').click()
  for (const gap of [200, 450]) {
    await doubleTap(page, '회원탈퇴', gap)
    await button(page, '취소').click()
  }
  await expect(button(page, '로그아웃')).toBeVisible()
})

test('a double tap on "agree" accepts only the terms on screen', async ({ page, openApp }) => {
  await openApp(page)
  await button(page, '내 페이지').click()
  await button(page, '로그인해 주세요').click()
  await button(page, '로그인').click()
  await button(page, 'Login with Google').click()
  await page.getByRole('button', { name: '새로온별' }).click()
  await doubleTap(page, '동의')
  await expect(page.getByRole('heading', { name: '개인정보 수집 및 이용 동의' })).toBeVisible()
  await button(page, '동의').click()
  await expect(page.getByText('약관 동의가 완료되었습니다.')).toBeVisible()
})

test('a double tap opens a page and presses nothing on it', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'community/board_detail/1' })
  await doubleTap(page, '나와의 궁합')
  await page.getByRole('button', { name: '박자가 맞는 사이' }).click()
  await expect(page.getByText('약속을 오래 기억하는 사람')).toBeVisible()
})
