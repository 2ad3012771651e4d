/*
 * Plays two journeys of a signed-in user on a community board: a compatibility reading that fails,
 * is retried and later needs a new login, and a fortune tapped while the boards are still loading.
 * Routes on the backend's URLs produce the failures and delays, so each route must be in place
 * before the tap that sends its request.
 */
import type { Route } from '@playwright/test'

import { expect, signInBeforeStart, test, type Page } from './journey'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

test('a failed reading can be retried, and opening its result asks for a login if the session has ended', async ({
  page,
  world,
  openApp,
}) => {
  // The fake clock has to be installed before the app sets its timers, so that `runFor` can later
  // pass 40 seconds of the countdown at once.
  await page.clock.install()
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'community/board_detail/3' })
  await button(page, '나와의 궁합').click()
  const reading = '**/functions/v1/goonghap'
  await page.route(reading, (route) => route.fulfill({ status: 500, json: { message: 'out of memory' } }))
  await page.getByText('오류가 발생했습니다.').click()
  await button(page, '재시도').click()
  await expect(button(page, '새 궁합 보기')).toBeVisible()
  // From here the request reaches the test world again, so the same retry button now leads to the
  // countdown.
  await page.unroute(reading)
  await button(page, '재시도').click()
  await expect(page.getByRole('timer')).toContainText('준비 중')
  await page.clock.runFor(40_000)
  await page.setViewportSize({ width: 360, height: 640 })
  await expect(button(page, '별사탕으로 확인')).toBeInViewport({ ratio: 1 })

  // The auth server rejects the refresh token.
  await page.route('**/auth/v1/token*', (route) => route.fulfill({ status: 400, json: { error_code: 'bad_token' } }))
  await page.route('**/functions/v1/open-goonghap', (route) => route.fulfill({ status: 401, json: {} }))
  await button(page, '별사탕으로 확인').click()
  await button(page, '확인').click()
  await expect(page.getByRole('heading', { name: '로그인이 필요합니다' })).toBeVisible()
})

test('a fortune opens even if it was tapped before the boards had loaded', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address)
  const [boards, years]: Route[][] = [[], []]
  await page.route('**/rest/v1/boards?*', (route) => void boards!.push(route))
  // Holds the first request and lets later ones pass, because `years` is no longer empty then.
  await page.route('**/rest/v1/fortune_telling?*', (route) =>
    years!.length ? route.continue() : void years!.push(route),
  )
  await openApp(page, { link: 'community/board_detail/1' })
  await button(page, '내 아티스트의 운세').click()
  await expect.poll(() => years!.length).toBe(1)
  // The boards are released first, and the tab proves that they have rendered while the fortune is
  // still pending.
  for (const route of boards!) await route.continue()
  await page.getByRole('tab', { name: '하린이 부른 노래들' }).waitFor()
  await years![0]!.continue()
  await expect(page.getByRole('tab', { name: '월별 운세' })).toBeVisible()
})
