/*
 * Drives the candy store in a browser, from the price list through the confirmation and the
 * payment sheet to the receipt and the credited balance. `openStore` comes first, then `buy` or a
 * tap on a price; route handlers abort, hold or rewrite single responses, and each has to be
 * registered before the step that sends its request. The account `poor` starts with 3 candies, and
 * the ₩7,500 pack adds 500, a bonus of 25 and an event bonus of 262. The expected totals follow
 * from these numbers.
 */
import { apiCredentials, expect, holdRequests, signInBeforeStart, test, type Page } from './journey'

const receipts = '**/functions/v1/verify-receipt-v2'
const store = '**/fakes/store/purchases'
const panel = (page: Page) => page.getByRole('listitem').filter({ hasText: /^스타캔디/ })
const price = (page: Page, label: string) => page.getByRole('button', { name: label, exact: true })

async function openStore(page: Page): Promise<void> {
  await page.getByRole('button', { name: '상점' }).last().click()
}

/**
 * Takes a pack through the confirmation to the payment sheet, where `result` is the button to tap:
 * 'Pay', 'Cancel' or 'Error'. It returns right after that tap, so the caller waits for the receipt
 * or the message. The store must be open with no dialog over the prices, or the first tap cannot
 * land.
 */
async function buy(page: Page, label: string, result: string): Promise<void> {
  // Impatient users tap twice.
  await price(page, label).dblclick()
  await page.getByRole('button', { name: '구매', exact: true }).click()
  await page.getByRole('button', { name: result, exact: true }).click()
}

test('the confirmation of a purchase shows the price beside the buy button on a small phone', async ({
  page,
  world,
  openApp,
}) => {
  await page.setViewportSize({ width: 360, height: 568 })
  await signInBeforeStart(page, world.address)
  await openApp(page)
  await openStore(page)
  await price(page, '₩1,500').click()
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByText('캔디 부스트 데이')).toBeVisible()
  // A ratio of 1 demands that the whole price is visible, not just a part of it. The event's text
  // is awaited first, so the price is checked with that text in the layout.
  await expect(dialog.getByText('₩1,500')).toBeInViewport({ ratio: 1 })
})

test('a purchase credits its candy and shows a receipt, and an error on the payment sheet shows a message', async ({
  page,
  world,
  openApp,
}) => {
  const products = '**/rest/v1/products?*'
  await page.route(products, (route) => route.abort())
  await openApp(page)
  await openStore(page)
  await expect(page.getByText('상품 목록을 불러오지 못했습니다.')).toBeVisible()
  await page.unroute(products)
  // Opening the store fetches the products again.
  await page.getByRole('button', { name: '홈' }).last().click()
  await openStore(page)
  await price(page, '₩1,500').click()
  await expect(page.getByRole('dialog')).toContainText('로그인')
  await page.getByRole('button', { name: '취소' }).click()

  await signInBeforeStart(page, world.address, 'poor')
  // The app is already running without a session; the reload starts it again with one.
  await page.reload()
  await openStore(page)
  await expect(page.getByText('캔디 부스트 데이')).toBeVisible()
  await buy(page, '₩7,500', 'Pay')
  const receipt = page.getByRole('dialog', { name: '캔디가 적립됐어요!' })
  await expect(receipt).toContainText('기본 25+이벤트 262')
  await receipt.getByRole('button', { name: '확인' }).click()
  // 3 + 500. This panel leaves out the bonus of 287, which the receipt lists separately.
  await expect(panel(page)).toContainText('503')

  // Nothing is closed between these two calls, so a cancelled payment must not leave a dialog over
  // the prices.
  await buy(page, '₩7,500', 'Cancel')
  await buy(page, '₩7,500', 'Error')
  await expect(page.getByRole('dialog', { name: '구매 중 오류가 발생했습니다.' })).toBeVisible()
  await page.getByRole('button', { name: '확인' }).click()
  await buy(page, '₩7,500', 'Pay')
  // 3 + 500 + 500: neither the cancelled nor the failed payment has added anything.
  await expect(receipt).toContainText('구매 후 보유 1,003')
})

test('after buying candy from the voting dialog, back navigation returns to the vote', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page, { link: 'vote/detail/7' })
  const candidate = page.getByRole('listitem').filter({ hasText: '도윤재' }).getByRole('button')
  await candidate.click()
  await page.getByRole('button', { name: '충전' }).click()
  await expect(page.getByRole('button', { name: '상점' }).last()).toHaveAttribute('aria-current', 'page')
  await buy(page, '₩7,500', 'Pay')
  await page.getByRole('button', { name: '확인' }).click()
  await page.getByRole('button', { name: '뒤로' }).click()
  await candidate.click()
  // The voting dialog counts the bonus as well: 3 + 500 + 25 + 262 = 790.
  await expect(page.getByRole('dialog').getByRole('status')).toHaveText('790')
})

test('the confirmation of a purchase shows no event bonus if the event has ended or cannot be fetched', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  const events = '**/rpc/get_active_promotion_campaigns*'
  await page.route(events, async (route) => {
    const response = await route.fetch()
    // The end is computed anew for each response, so a refetch would move it ahead again. Eight
    // seconds leave time to see the event in the confirmation before it ends.
    const end = new Date(Date.now() + 8_000).toISOString()
    // Replacing in the text reaches the field at any depth of the JSON; `$1` puts back the key
    // with its spacing.
    const text = (await response.text()).replaceAll(/("event_ends_at":\s*)"[^"]*"/g, `$1"${end}"`)
    await route.fulfill({ response, body: text })
  })
  await openStore(page)
  await price(page, '₩7,500').click()
  const confirmation = page.getByRole('dialog', { name: '구매 확인' })
  await expect(confirmation).toContainText('합계 287')
  // The dialog stays open while the event ends, and has to drop the bonus by itself. The timeout
  // must exceed the 8 seconds above.
  await expect(confirmation).not.toContainText('캔디 부스트 데이', { timeout: 20_000 })
  await expect(confirmation).toContainText('보너스 스타캔디25')
  await page.getByRole('button', { name: '취소' }).click()
  await expect(page.getByText('캔디 부스트 데이')).toBeHidden()

  await page.unroute(events)
  await page.getByRole('button', { name: '홈' }).last().click()
  await openStore(page)
  await expect(page.getByText('캔디 부스트 데이')).toBeVisible()
  // Blocked only after the store has shown the event, so the failure hits the fetch of the
  // confirmation, which must not fall back on what the store already knows.
  await page.route(events, (route) => route.abort())
  await price(page, '₩7,500').click()
  await expect(confirmation).toContainText('보너스 스타캔디25')
})

test('the confirmation of a purchase fetches the current amounts, and a message explains a missing event bonus', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  await openStore(page)
  await expect(price(page, '₩7,500')).toBeEnabled()
  // If the user taps another pack or leaves before the response, the first one needs no confirmation.
  const confirmation = page.getByRole('dialog', { name: '구매 확인' })
  let release = await holdRequests(page, '**/rest/v1/user_profiles?*')
  await price(page, '₩7,500').click()
  await price(page, '₩1,500').click()
  release()
  await expect(confirmation).toContainText('STAR100')
  await confirmation.getByRole('button', { name: '취소' }).click()
  await expect(price(page, '₩7,500')).toBeEnabled()
  release = await holdRequests(page, '**/rest/v1/user_profiles?*')
  await price(page, '₩7,500').click()
  await page.getByRole('button', { name: '홈' }).last().click()
  release()
  await openStore(page)
  await expect(price(page, '₩7,500')).toBeEnabled()

  // Registered after the store has loaded its packs, so 400 can reach the confirmation only
  // through a new fetch.
  await page.route('**/rest/v1/products?*', async (route) => {
    const response = await route.fetch()
    const packs = (await response.json()) as object[]
    await route.fulfill({ response, json: packs.map((pack) => ({ ...pack, star_candy: 400 })) })
  })
  // The server still processes the receipt; only the promotion part of its answer is changed to a
  // refused bonus.
  await page.route(receipts, async (route) => {
    const response = await route.fetch()
    const result = (await response.json()) as { promotion: object }
    const promotion = { ...result.promotion, state: 'INELIGIBLE', promo_bonus_amount: '0' }
    await route.fulfill({ response, json: { ...result, promotion } })
  })
  await price(page, '₩7,500').click()
  await expect(confirmation).toContainText('스타캔디400')
  await page.getByRole('button', { name: '구매', exact: true }).click()
  await page.getByRole('button', { name: 'Pay', exact: true }).click()
  await expect(page.getByText('이번 결제에는 이벤트 보너스가 적용되지 않았습니다.')).toBeVisible()
})

test('candy expires "today" only if it does so in the time zone of the phone, and otherwise at a date and hour', async ({
  page,
  world,
  openApp,
}) => {
  // The route handler reads this variable at every request, so a later change affects the next
  // refresh. `setHours(24)` is the coming midnight, and `setHours(34)` is 10:00 tomorrow.
  let hour = 24
  await page.route('**/rpc/get_wallet_summary', async (route) => {
    const response = await route.fetch()
    // Computed inside the page, because the browser's time zone counts here and may differ from
    // that of the test process.
    const time = new Date(await page.evaluate((hours) => new Date().setHours(hours, 0, 0, 0), hour)).toISOString()
    const cotton = { cotton: '45', cotton_expiring_amount: '45', cotton_next_expires_at: time }
    await route.fulfill({ response, json: { ...((await response.json()) as object), ...cotton } })
  })
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  await openStore(page)
  await expect(page.getByText(/오늘 만료 45\s+다음 만료 .* 00:00/)).toBeVisible()
  hour = 34
  await page.getByRole('button', { name: '새로고침' }).click()
  // The anchor proves that no "today" part stands before the next expiry.
  await expect(page.getByText(/^다음 만료 .* 10:00 · 45$/)).toBeVisible()
})

test('a deleted account cannot buy candy', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  await openStore(page)
  await expect(panel(page)).toContainText('3')
  // On another phone.
  const { headers, userId } = await apiCredentials(page, world.address, 'poor')
  await page.request.post(`${world.address}/functions/v1/delete-user`, { headers, data: { userId } })
  await price(page, '₩7,500').dblclick()
  // Two taps must yield one dialog: the locator fails if it matches two.
  await expect(page.getByRole('dialog')).toHaveAccessibleName('탈퇴한 회원입니다.')
  await page.getByRole('button', { name: '확인' }).click()
  await openStore(page)
  await expect(page.getByRole('button', { name: '로그인이 필요합니다' })).toBeVisible()
})

/**
 * Each entry names the request to stall and, in `isReceived`, whether the server processes it
 * before the app is closed.
 */
const moments: Array<[moment: string, url: string, method: string, isReceived: boolean]> = [
  ['before the server receives the receipt', receipts, 'POST', false],
  ['before the server responds', receipts, 'POST', true],
  ['before the purchase is consumed', store, 'PATCH', false],
]
for (const [moment, url, method, isReceived] of moments) {
  test(`a purchase is credited once and its receipt shown once if the application is closed ${moment}`, async ({
    page,
    world,
    openApp,
  }) => {
    await signInBeforeStart(page, world.address, 'poor')
    await openApp(page)
    await openStore(page)
    const isReached = new Promise<void>((reach) => {
      void page.route(url, async (route) => {
        if (route.request().method() !== method) return route.continue()
        // The server handles the request, but the page gets no answer, since the route is neither
        // fulfilled nor aborted.
        if (isReceived) await route.fetch()
        reach()
      })
    })
    await buy(page, '₩7,500', 'Pay')
    await isReached
    await expect(page.getByRole('dialog', { name: /stand-in/ })).toHaveCount(0)
    const receipt = page.getByRole('dialog', { name: '캔디가 적립됐어요!' })
    // With the consumption held, the receipt appears before the restart and must not appear again.
    // In the other two cases it is confirmed after the restart.
    if (url === store) await expect(receipt).toBeVisible()
    // Without a route the paused request would continue, and the app could still record its response.
    const address = page.url()
    await page.goto('about:blank')
    await page.unroute(url)
    await page.goto(address)
    if (url === receipts) await receipt.getByRole('button', { name: '확인' }).click()
    await openStore(page)
    await expect(panel(page)).toContainText('503')
    await expect(page.getByRole('dialog')).toBeHidden()
    const phone = await page.evaluate(() => localStorage.storePhone as string)
    const unconsumed = () => page.request.get(`${world.address}/fakes/store/purchases?phone=${phone}`)
    // Polled, because the purchase may be consumed some time after the candy is shown. An empty
    // list means that nothing is left to consume.
    await expect.poll(async () => (await unconsumed()).json()).toEqual([])
  })
}
