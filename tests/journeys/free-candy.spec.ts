/*
 * Follows candy from watching an ad or doing a mission to the balance in the free station, with
 * the outcomes in between: failure, cancellation, rate limit, late confirmation and a closed
 * application. The tests sign in before the application opens, go to the station and start an ad,
 * where the first watch button leads to a network ad and the second to a shortform ad. Server
 * replies are held, replaced or left unanswered through routes, which have to be in place before
 * the click that causes the request.
 */
import { readFileSync } from 'node:fs'

import { expect, holdRequests, serveWithoutCors, signInBeforeStart, test, type Page } from './journey'

const rewardStatus = '**/rpc/get_ad_reward_status'
/**
 * The name has to start the item and be followed directly by a digit, so a search for 스타캔디 would
 * not match an item that reads 보너스 스타캔디30.
 */
const panel = (page: Page, candy: string) => page.getByRole('listitem').filter({ hasText: new RegExp(`^${candy}\\d`) })
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const receipt = (page: Page) => page.getByRole('dialog', { name: '캔디가 적립됐어요!' })
const loadingDialog = (page: Page) => page.getByRole('dialog', { name: '광고 로딩 중' })

async function openStation(page: Page): Promise<void> {
  await page.getByRole('button', { name: '상점' }).last().click()
  await page.getByRole('tab', { name: '무료 충전소' }).click()
}

/** Watches the first ad, which an ad network shows. The second is a shortform ad. */
async function watchNetworkAd(page: Page, result: string): Promise<void> {
  await button(page, '시청').first().click()
  await button(page, result).click()
}

test('a watched ad grants candy once the server has confirmed it, and an ad that fails shows the reason', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  await openStation(page)
  await watchNetworkAd(page, 'Closed early')
  await expect(loadingDialog(page)).toBeHidden()
  await watchNetworkAd(page, 'No fill')
  await expect(page.getByText('다른 광고를 이용해주세요.')).toBeVisible()
  await button(page, '확인').click()
  await watchNetworkAd(page, 'Fails to show')
  await expect(page.getByRole('dialog', { name: '광고 표시에 실패' })).toBeVisible()
  await button(page, '확인').click()

  // With the status request held, the checking notice stays up long enough to be seen. The receipt
  // may appear after the release.
  const release = await holdRequests(page, rewardStatus)
  await watchNetworkAd(page, 'Watched')
  await expect(page.getByText('보상을 확인하고 있어요')).toBeVisible()
  release()
  await expect(receipt(page)).toContainText('현재 보유 1')
  await button(page, '확인').click()
  await expect(panel(page, '코튼캔디')).toContainText('1')
  await expect(page.getByText('보상을 확인하고 있어요')).toBeHidden()
})

test('if the application is closed while a reward is checked, the next start shows the new balance without a dialog', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  await openStation(page)
  // The wait is registered before the ad is watched, because a request that had already been sent
  // would be missed.
  const isRequested = page.waitForRequest(rewardStatus)
  // A handler that does nothing leaves the request pending. The route belongs to this page, so the
  // page opened next gets its reply.
  await page.route(rewardStatus, () => {})
  await watchNetworkAd(page, 'Watched')
  await isRequested
  // The new page is in the same context and shares its storage, so no second sign-in is needed. It
  // is created before the old page closes.
  const next = await page.context().newPage()
  await page.close()
  await openApp(next)
  await openStation(next)
  await expect(panel(next, '코튼캔디')).toContainText('1')
  await expect(next.getByRole('dialog')).toBeHidden()
})

test('an ad from a network that never responds can be cancelled, and fails after 30 seconds', async ({
  page,
  world,
  openApp,
}) => {
  // The clock has to be installed before the application sets its timers, or fastForward would not
  // reach them.
  await page.clock.install()
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  await openStation(page)
  await watchNetworkAd(page, 'Never answers')
  await button(page, '취소').click()
  await expect(loadingDialog(page)).toBeHidden()
  await watchNetworkAd(page, 'Never answers')
  // The dialog shows that the second attempt has begun. Without this wait the clock could jump
  // before the timeout has been set.
  await expect(loadingDialog(page)).toBeVisible()
  await page.clock.fastForward(30_000)
  await expect(page.getByRole('dialog', { name: '광고 로드에 실패' })).toBeVisible()
  await expect(loadingDialog(page)).toBeHidden()
})

test('the ad limit dialog shows when ads are available again, but not after the user has closed the ad', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address, 'longtime')
  await openApp(page)
  await openStation(page)
  await button(page, '시청').first().click()
  // The time depends on the run, so the pattern fixes its format and leaves its value open.
  await expect(page.getByRole('dialog')).toContainText(/시간당 한도에 도달했습니다 \(10\/10회\).*\d{4}-\d\d-\d\d \d\d:/)
  await button(page, '확인').click()

  // The server can also reject a shortform ad while it loads. That closes the player if it is still open.
  const issue = '**/functions/v1/ad-shortform-issue'
  const rejection = { status: 429, json: { code: 'RATE_LIMITED', reason: 'ad_watch_ip_quota' } }
  const limited = page.getByRole('dialog', { name: '광고 시청' })
  // The request is held and gets the 429 after the release, when the user has already closed the
  // player and moved to another page.
  const release = await holdRequests(page, issue, (route) => route.fulfill(rejection))
  const isRejected = page.waitForResponse(issue)
  await button(page, '시청').nth(1).click()
  await button(page, '닫기').click()
  await button(page, '내 페이지').click()
  release()
  // A check for a hidden dialog passes at once if nothing has arrived yet, so the rejection has to
  // come in first.
  await isRejected
  await expect(button(page, '열해째별')).toBeVisible()
  await expect(limited).toBeHidden()
  await page.goBack()

  // Playwright tries the newest matching route first, so this one replies at once in place of the
  // held one above.
  await page.route(issue, (route) => route.fulfill(rejection))
  await button(page, '시청').nth(1).click()
  await expect(limited).toBeVisible()
  await expect(button(page, '닫기')).toBeHidden()
})

test('a shortform ad asks before it is closed early, grants candy at its end and opens the advertiser', async ({
  page,
  world,
  openApp,
}) => {
  // An iPhone in low power mode starts no video without a tap.
  await page.addInitScript(() => {
    // The replacement sits on the video prototype and hides the play method inherited from
    // HTMLMediaElement. It deletes itself on the first call, so that call is rejected and the next
    // one, after the tap, really plays.
    HTMLVideoElement.prototype.play = () => {
      Reflect.deleteProperty(HTMLVideoElement.prototype, 'play')
      return Promise.reject(new DOMException('A tap is required', 'NotAllowedError'))
    }
  })
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  await openStation(page)
  await button(page, '시청').nth(1).click()
  const video = page.locator('video')
  const isOver = () => video.evaluate((player: HTMLVideoElement) => player.ended)
  await button(page, '재생').click()
  await expect.poll(() => video.evaluate((player: HTMLVideoElement) => player.currentTime)).toBeGreaterThan(0)
  await button(page, '닫기').click()
  await expect(page.getByRole('dialog', { name: '광고를 닫을까요?' })).toBeVisible()
  await button(page, '취소').click()
  // Headsets, and applications that take over the sound, pause it too.
  await video.evaluate((player: HTMLVideoElement) => player.pause())
  await button(page, '재생').click()
  await expect(receipt(page)).toContainText('현재 보유 1')
  await button(page, '확인').click()
  // Simulates a return to the application. Calling play on an ended video starts it from the
  // beginning and resets ended, so the next check fails if the return restarts the ad.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  expect(await isOver()).toBe(true)
  const advertiser = page.waitForEvent('popup')
  await button(page, '더보기').click()
  await advertiser
  await expect(video).toBeHidden()
  await expect(panel(page, '코튼캔디')).toContainText('1')
})

test('a shortform ad plays from a server without CORS headers', async ({ page, world, openApp }) => {
  const video_url = await serveWithoutCors('video/mp4', readFileSync('local-backend/fakes/films/film.mp4'))
  await page.route('**/ad-shortform-issue', async (route) => {
    const response = await route.fetch()
    // The ad is taken apart to swap its video URL. All other fields of the real reply are passed
    // on unchanged.
    const { ad, ...film } = (await response.json()) as { ad: object }
    await route.fulfill({ response, json: { ...film, ad: { ...ad, video_url } } })
  })
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  await openStation(page)
  await button(page, '시청').nth(1).click()
  const seconds = () => page.locator('video').evaluate((player: HTMLVideoElement) => player.currentTime)
  // A position above zero proves that the film has loaded and is playing, which a visible player
  // would not.
  await expect.poll(seconds).toBeGreaterThan(0)
})

test('a shortform ad can be closed before the server confirms it, and the candy is granted afterwards', async ({
  page,
  world,
  openApp,
}) => {
  await page.clock.install()
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  await openStation(page)
  const view = '**/callback-ad-shortform-view'
  const release = await holdRequests(page, view)
  // This newer route takes the first request and leaves it unanswered. After that one use it
  // expires, and later requests fall to the held route. The receipt at the end therefore needs a
  // further request, not just a reply to the first.
  await page.route(view, () => {}, { times: 1 })
  const isRequested = page.waitForRequest(view)
  await button(page, '시청').nth(1).click()
  const video = page.locator('video')
  await expect.poll(() => video.evaluate((player: HTMLVideoElement) => player.currentTime)).toBeGreaterThan(0)
  await isRequested
  // Moves the application's timers on by five seconds without a real wait, while the first request
  // is still open.
  await page.clock.fastForward(5_000)
  const notice = await page.getByText('보상을 확인하고 있어요').boundingBox()
  const more = await button(page, '더보기').boundingBox()
  // The lower edge of the notice has to be above the upper edge of the button, so the two cannot
  // overlap.
  expect(notice!.y + notice!.height).toBeLessThan(more!.y)
  await button(page, '닫기').click()
  await expect(video).toBeHidden()
  release()
  await expect(receipt(page)).toContainText('현재 보유 1')
})

test('candy for a mission that is credited later appears when the user returns to the application', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  await openStation(page)
  await button(page, '미션').first().click()
  await button(page, 'Done').click()
  await expect(panel(page, '보너스 스타캔디')).toContainText('30')
  const mission = { network: 'tapjoy', userId: '00000000-0000-4000-8000-000000000004', amount: 40 }
  // The mission is credited straight on the server, so the page learns nothing of it until the
  // event below. The balance then goes from 30 to 30 + 40 = 70.
  await page.request.post(`${world.address}/fakes/adverts/missions`, { data: mission })
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(panel(page, '보너스 스타캔디')).toContainText('70')
})
