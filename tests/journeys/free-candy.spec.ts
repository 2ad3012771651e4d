import { readFileSync } from 'node:fs'

import { closedService, expect, stayedSignedIn, test, type Page } from './journey'

const status = '**/rpc/get_ad_reward_status'
const panel = (page: Page, candy: string) => page.getByRole('listitem').filter({ hasText: new RegExp(`^${candy}\\d`) })
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const receipt = (page: Page) => page.getByRole('dialog', { name: '캔디가 적립됐어요!' })
const cover = (page: Page) => page.getByRole('dialog', { name: '광고 로딩 중' })

async function openStation(page: Page): Promise<void> {
  await page.getByRole('button', { name: '상점' }).last().click()
  await page.getByRole('tab', { name: '무료 충전소' }).click()
}

/** The first advert is that of a phone's network, the second our own film. */
async function watch(page: Page, answer: string): Promise<void> {
  await button(page, '시청').first().click()
  await button(page, answer).click()
}

test('a watched advert is checked and pays, every other one says why it does not', async ({ page, world, openApp }) => {
  await stayedSignedIn(page, world.address, 'poor')
  await openApp(page)
  await openStation(page)
  await watch(page, 'Closed early')
  await expect(cover(page)).toBeHidden()
  await watch(page, 'No fill')
  await expect(page.getByText('다른 광고를 이용해주세요.')).toBeVisible()
  await button(page, '확인').click()
  await watch(page, 'Fails to show')
  await expect(page.getByRole('dialog', { name: '광고 표시에 실패' })).toBeVisible()
  await button(page, '확인').click()

  let answer = () => {}
  const isAllowed = new Promise<void>((allow) => (answer = allow))
  await page.route(status, async (route) => {
    await isAllowed
    await route.continue()
  })
  await watch(page, 'Watched')
  await expect(page.getByText('보상을 확인하고 있어요')).toBeVisible()
  answer()
  await expect(receipt(page)).toContainText('현재 보유 1')
  await button(page, '확인').click()
  await expect(panel(page, '코튼캔디')).toContainText('1')
  await expect(page.getByText('보상을 확인하고 있어요')).toBeHidden()
})

test('killed while the reward is checked, the next start has the candy and says nothing', async ({
  page,
  world,
  openApp,
}) => {
  await stayedSignedIn(page, world.address, 'poor')
  await openApp(page)
  await openStation(page)
  const isAsked = page.waitForRequest(status)
  await page.route(status, () => {})
  await watch(page, 'Watched')
  await isAsked
  const next = await page.context().newPage()
  await page.close()
  await openApp(next)
  await openStation(next)
  await expect(panel(next, '코튼캔디')).toContainText('1')
  await expect(next.getByRole('dialog')).toBeHidden()
})

test('a network that never answers does not keep the application locked', async ({ page, world, openApp }) => {
  await page.clock.install()
  await stayedSignedIn(page, world.address, 'poor')
  await openApp(page)
  await openStation(page)
  await watch(page, 'Never answers')
  await button(page, '취소').click()
  await expect(cover(page)).toBeHidden()
  await watch(page, 'Never answers')
  await expect(cover(page)).toBeVisible()
  await page.clock.fastForward(30_000)
  await expect(page.getByRole('dialog', { name: '광고 로드에 실패' })).toBeVisible()
  await expect(cover(page)).toBeHidden()
})

test('who has watched too much learns when they may go on', async ({ page, world, openApp }) => {
  await stayedSignedIn(page, world.address, 'longtime')
  await openApp(page)
  await openStation(page)
  await button(page, '시청').first().click()
  await expect(page.getByRole('dialog')).toContainText(/시간당 한도에 도달했습니다 \(10\/10회\).*\d{4}-\d\d-\d\d \d\d:/)
  await button(page, '확인').click()

  // The server may also refuse while a film is on its way: that closes the film's own page, if it is still there.
  const issue = '**/functions/v1/ad-shortform-issue'
  const refuse = { status: 429, json: { code: 'RATE_LIMITED', reason: 'ad_watch_ip_quota' } }
  const limited = page.getByRole('dialog', { name: '광고 시청' })
  let leave = () => {}
  const isLeft = new Promise<void>((left) => (leave = left))
  await page.route(issue, async (route) => {
    await isLeft
    await route.fulfill(refuse)
  })
  const isRefused = page.waitForResponse(issue)
  await button(page, '시청').nth(1).click()
  await button(page, '닫기').click()
  await button(page, '내 페이지').click()
  leave()
  await isRefused
  await expect(button(page, '열해째별')).toBeVisible()
  await expect(limited).toBeHidden()
  await page.goBack()

  await page.route(issue, (route) => route.fulfill(refuse))
  await button(page, '시청').nth(1).click()
  await expect(limited).toBeVisible()
  await expect(button(page, '닫기')).toBeHidden()
})

test('our own film asks before it closes, pays at its end and leads on', async ({ page, world, openApp }) => {
  // An iPhone in low power mode starts no video without a tap.
  await page.addInitScript(() => {
    HTMLVideoElement.prototype.play = () => {
      Reflect.deleteProperty(HTMLVideoElement.prototype, 'play')
      return Promise.reject(new DOMException('A tap is required', 'NotAllowedError'))
    }
  })
  await stayedSignedIn(page, world.address, 'poor')
  await openApp(page)
  await openStation(page)
  await button(page, '시청').nth(1).click()
  const film = page.locator('video')
  const isOver = () => film.evaluate((player: HTMLVideoElement) => player.ended)
  await button(page, '재생').click()
  await expect.poll(() => film.evaluate((player: HTMLVideoElement) => player.currentTime)).toBeGreaterThan(0)
  await button(page, '닫기').click()
  await expect(page.getByRole('dialog', { name: '광고를 닫을까요?' })).toBeVisible()
  await button(page, '취소').click()
  // As a headset does, or another application that takes the sound.
  await film.evaluate((player: HTMLVideoElement) => player.pause())
  await button(page, '재생').click()
  await expect(receipt(page)).toContainText('현재 보유 1')
  await button(page, '확인').click()
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  expect(await isOver()).toBe(true)
  const advertiser = page.waitForEvent('popup')
  await button(page, '더보기').click()
  await advertiser
  await expect(film).toBeHidden()
  await expect(panel(page, '코튼캔디')).toContainText('1')
})

test('a film plays also from a service that lets no page read it', async ({ page, world, openApp }) => {
  const video_url = await closedService('video/mp4', readFileSync('local-backend/fakes/films/film.mp4'))
  await page.route('**/ad-shortform-issue', async (route) => {
    const response = await route.fetch()
    const { ad, ...film } = (await response.json()) as { ad: object }
    await route.fulfill({ response, json: { ...film, ad: { ...ad, video_url } } })
  })
  await stayedSignedIn(page, world.address, 'poor')
  await openApp(page)
  await openStation(page)
  await button(page, '시청').nth(1).click()
  const seconds = () => page.locator('video').evaluate((player: HTMLVideoElement) => player.currentTime)
  await expect.poll(seconds).toBeGreaterThan(0)
})

test('a server that is silent at the end of a film holds up nobody, and the candy comes', async ({
  page,
  world,
  openApp,
}) => {
  await page.clock.install()
  await stayedSignedIn(page, world.address, 'poor')
  await openApp(page)
  await openStation(page)
  const view = '**/callback-ad-shortform-view'
  let answer = () => {}
  const isAllowed = new Promise<void>((allow) => (answer = allow))
  await page.route(view, async (route) => {
    await isAllowed
    await route.continue()
  })
  await page.route(view, () => {}, { times: 1 })
  const isAsked = page.waitForRequest(view)
  await button(page, '시청').nth(1).click()
  const film = page.locator('video')
  await expect.poll(() => film.evaluate((player: HTMLVideoElement) => player.currentTime)).toBeGreaterThan(0)
  await isAsked
  await page.clock.fastForward(5_000)
  const notice = await page.getByText('보상을 확인하고 있어요').boundingBox()
  const more = await button(page, '더보기').boundingBox()
  expect(notice!.y + notice!.height).toBeLessThan(more!.y)
  await button(page, '닫기').click()
  await expect(film).toBeHidden()
  answer()
  await expect(receipt(page)).toContainText('현재 보유 1')
})

test('a mission that pays later shows when the person comes back', async ({ page, world, openApp }) => {
  await stayedSignedIn(page, world.address, 'poor')
  await openApp(page)
  await openStation(page)
  await button(page, '미션').first().click()
  await button(page, 'Done').click()
  await expect(panel(page, '보너스 스타캔디')).toContainText('30')
  const mission = { network: 'tapjoy', userId: '00000000-0000-4000-8000-000000000004', amount: 40 }
  await page.request.post(`${world.address}/fakes/adverts/missions`, { data: mission })
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(panel(page, '보너스 스타캔디')).toContainText('70')
})
