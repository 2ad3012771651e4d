import { expect, stayedSignedIn, test, type Page } from './journey'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last()

/** Two taps at the same spot, whatever is there by the second one. */
async function doubleTap(page: Page, name: string, pause = 300) {
  await button(page, name).click({ trial: true })
  const { x, y, width, height } = (await button(page, name).boundingBox())!
  await page.mouse.click(x + width / 2, y + height / 2)
  await page.waitForTimeout(pause)
  await page.mouse.click(x + width / 2, y + height / 2)
}

test('the second half of a double tap does nothing to what the first has opened', async ({ page, world, openApp }) => {
  await page.setViewportSize({ width: 360, height: 568 })
  await stayedSignedIn(page, world.address)
  await openApp(page)
  await doubleTap(page, '내 페이지')
  await button(page, '하루한곡').click()
  for (const pause of [200, 450]) {
    await doubleTap(page, '회원탈퇴', pause)
    await button(page, '취소').click()
  }
  await expect(button(page, '로그아웃')).toBeVisible()
})
