/*
 * Checks what the application does with surplus input: later taps that land on whatever has
 * appeared at the same spot, and Enter presses sent to a dialog that is closing. The first three
 * tests send raw mouse events and then carry on with the control that should still be there, so
 * they fail if a surplus tap has already used it. The last one counts the requests that reach the
 * report endpoint.
 */
import { expect, signInBeforeStart, test, type Page } from './journey'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last()

/**
 * Taps twice or more at the same position, whatever control is there. The browser gets the times of the taps, because a
 * busy machine handles them later.
 */
async function doubleTap(page: Page, name: string, gap = 300, taps = 2) {
  // A trial click waits until the control is visible, stable and uncovered but does not press it,
  // so the box is measured after any movement has ended.
  await button(page, name).click({ trial: true })
  const box = (await button(page, name).boundingBox())!
  // On a wide row users aim at the label, which is on its left.
  const point = { x: box.x + Math.min(box.width / 2, 60), y: box.y + box.height / 2 }
  // Raw events go to the point itself. A second locator click would wait for the named control and
  // miss whatever has replaced it.
  const session = await page.context().newCDPSession(page)
  const start = Date.now()
  for (let tap = 0; tap < taps; tap++) {
    for (const type of ['mousePressed', 'mouseReleased'] as const) {
      // The protocol takes seconds: with a gap of 300 the second tap is stamped 0.3 after the
      // first.
      const timestamp = (start + tap * gap) / 1000
      const event = { ...point, type, button: 'left', clickCount: 1, timestamp } as const
      await session.send('Input.dispatchMouseEvent', event)
    }
    await page.waitForTimeout(gap)
  }
}

test('impatient taps open the drawer or the warning before an account is deleted, and press nothing in them', async ({
  page,
  world,
  openApp,
}) => {
  await page.setViewportSize({ width: 360, height: 568 })
  await signInBeforeStart(page, world.address)
  await openApp(page)
  await doubleTap(page, '내 페이지')
  await button(page, '하루한곡').click()
  // The last two rows both place their final tap 1500 ms after the first, one with four taps and
  // one with three.
  for (const [gap, taps] of [
    [200, 2],
    [450, 2],
    [500, 4],
    [750, 3],
  ] as const) {
    await doubleTap(page, '회원탈퇴', gap, taps)
    await button(page, '취소').click()
  }
  await expect(button(page, '로그아웃')).toBeVisible()
})

test('a double tap closes two popups, but accepts only the terms on screen', async ({ page, openApp }) => {
  await openApp(page, { showPopups: true })
  await doubleTap(page, '닫기')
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

test('a double tap opens a menu or a page and does nothing to it', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'community/board_detail/1' })
  await doubleTap(page, '더보기', 450)
  await page.getByRole('menuitem', { name: '신고하기' }).click()
  await page.keyboard.press('Escape')
  await doubleTap(page, '나와의 궁합')
  await page.getByRole('button', { name: '박자가 맞는 사이' }).click()
  await expect(page.getByText('약속을 오래 기억하는 사람')).toBeVisible()
})

test('a report is sent once, although the keyboard still reaches its dialog while that closes', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'community/board_detail/1' })
  let reports = 0
  await page.route('**/rest/v1/post_reports*', (route) => {
    reports++
    return route.continue()
  })
  await button(page, '더보기').click()
  await page.getByRole('menuitem', { name: '신고하기' }).click()
  await page.getByLabel('불쾌한 게시글').check()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: '신고하기' }).focus()
  // Pressing goes on until the dialog has left the DOM, which covers its closing phase.
  while ((await dialog.count()) > 0) await page.keyboard.press('Enter')
  await expect(page.getByText('신고가 완료되었습니다.')).toBeVisible()
  expect(reports).toBe(1)
})
