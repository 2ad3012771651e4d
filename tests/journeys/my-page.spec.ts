/*
 * Walks through the profile page and the drawer as a user does, from signing in to deleting the
 * account. The first test is one long story: each step needs the state that the previous one left,
 * such as the signed-in user or a closed dialog. Changes from another phone are sent straight to
 * the backend, and a `visibilitychange` event makes the page notice them. The second test records
 * every frame in the page itself, because a flash is too short for an expectation to catch.
 */
import type { FileChooser } from '@playwright/test'

import { apiCredentials, expect, test, type Page } from './journey'

/**
 * Has to be exact: otherwise '로그인' would also match '로그인해 주세요'.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

test('the profile page changes nickname and photo, and deletes the account only after a confirmation', async ({
  page,
  world,
  openApp,
}) => {
  await openApp(page)
  await button(page, '내 페이지').click()
  await button(page, '로그인해 주세요').click()
  await button(page, '로그인').click()
  await button(page, 'Login with Google').click()
  await page.getByRole('button', { name: '동전지갑' }).click()
  await button(page, '동전지갑').click()

  const name = page.getByRole('textbox', { name: '닉네임을 입력해주세요.' })
  // The user changes the name on another phone and returns to this one.
  const { headers } = await apiCredentials(page, world.address, 'poor')
  // Sent with the credentials of `poor`, who must be the user signed in above, or the field would
  // not change.
  const data = { nickname: '은하수' }
  await page.request.post(`${world.address}/functions/v1/update-nickname`, { headers, data })
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(name).toHaveValue('은하수')
  // The first name is refused and the second accepted, although it ends with a space. Each message
  // is closed before the next step.
  for (const [text, message] of [
    ['하루한곡', '닉네임 변경에 실패했습니다.'],
    ['새벽별빛 ', '닉네임이 성공적으로 변경되었습니다.'],
  ] as const) {
    await name.fill(text)
    await name.press('Enter')
    await expect(page.getByText(message)).toBeVisible()
    await button(page, '확인').click()
  }

  const choosePhoto = async (file: Parameters<FileChooser['setFiles']>[0]) => {
    const choosing = page.waitForEvent('filechooser')
    await button(page, '프로필 사진 변경').click()
    await (await choosing).setFiles(file)
  }
  // The type promises a picture but the bytes are none, so it cannot be decoded.
  await choosePhoto({ name: 'photo.heic', mimeType: 'image/heic', buffer: Buffer.from('no picture') })
  await expect(page.getByText('이 사진은 열 수 없습니다.')).toBeVisible()
  // The new photo is shown from the phone, without a download.
  await page.route('**/public/avatars/**', (route) => route.abort())
  await choosePhoto('public/app_icon_128.png')
  await button(page, '확인').click()
  await expect(page.getByText('프로필 사진이 변경되었습니다.')).toBeVisible()
  const photo = page.locator('[data-page=MyProfilePage] img').first()
  // `naturalWidth` is 0 until an image has loaded, and stays 0 if it fails.
  await expect.poll(() => photo.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)

  await button(page, '회원탈퇴').click()
  await button(page, '취소').click()
  await button(page, '회원탈퇴').click()
  // A key press does not wait for anything, so the dialog must be open before Escape.
  await expect(button(page, '탈퇴하기')).toBeVisible()
  await page.keyboard.press('Escape')
  await button(page, '회원탈퇴').click()
  await button(page, '탈퇴하기').click()
  await expect(page.getByText('회원탈퇴가 성공적으로 처리되었습니다.')).toBeVisible()
  await button(page, '확인').click()
  await button(page, '내 페이지').click()
  await expect(button(page, '로그인해 주세요')).toBeVisible()
})

test('pages of the drawer replace each other without a flash, and going back restores the scroll position', async ({
  page,
  openApp,
}) => {
  await openApp(page)
  // Records the opacity of the lowest page in the drawer in each frame. White would shine through a transparent one.
  await page.evaluate(() => {
    const opacities = new Set<string>()
    Object.assign(window, { opacities })
    const record = () => {
      const lowest = [...document.querySelectorAll('main')].at(-1)?.querySelector('[data-page]')
      if (lowest) opacities.add(getComputedStyle(lowest).opacity)
      requestAnimationFrame(record)
    }
    record()
  })
  await button(page, '내 페이지').click()
  // On such a low screen the tap has to bring the settings button into view, which gives the
  // drawer a position to restore.
  await page.setViewportSize({ width: 393, height: 400 })
  const settings = button(page, '설정')
  await settings.click()
  await expect(page.getByRole('heading', { name: '설정' })).toBeVisible()
  // Go back while the page is still fading in.
  await button(page, '뒤로').click()
  await expect(settings).toBeInViewport()
  // A single frame with another opacity, such as 0.98, would add a second entry and fail the test.
  expect(await page.evaluate(() => [...(window as unknown as { opacities: Set<string> }).opacities])).toEqual(['1'])
})
