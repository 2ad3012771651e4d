/*
 * Opens the ranking of a vote, from the home or by a deep link, and checks what it shows while it
 * loads, fails, is searched or changes. `ranking`, `row` and `rows` find the candidates in the
 * last list of the page. `vote` adds votes through the API as another account, so an open page has
 * to learn of them by itself. Vote 7 begins as a tie, so the added amounts give the distances
 * directly.
 */
import { apiCredentials, expect, holdRequests, pullToRefresh, signInBeforeStart, test, type Page } from './journey'

const ranking = (page: Page) => page.locator('[data-page=VoteDetailPage]').getByRole('list').last()
const row = (page: Page, name: string) => ranking(page).getByRole('listitem').filter({ hasText: name })
const rows = (page: Page) => ranking(page).getByRole('button')

/** Another user votes on another phone. */
async function vote(page: Page, address: string, voteItemId: number, amount: number): Promise<void> {
  const { headers } = await apiCredentials(page, address, 'rich')
  // The id of the vote is derived from that of the candidate: 702 / 100 rounds down to 7. A fresh
  // `request_id` makes each call a vote of its own.
  const data = {
    vote_id: Math.floor(voteItemId / 100),
    vote_item_id: voteItemId,
    amount: String(amount),
    request_id: crypto.randomUUID(),
  }
  const response = await page.request.post(`${address}/functions/v1/voting-v2`, { headers, data })
  // The body becomes the message of a failure, so a refused vote shows its reason.
  expect(response.ok(), await response.text()).toBe(true)
}

test('a ranking that fits on the screen shows all candidates without scrolling', async ({ page, openApp }) => {
  await page.setViewportSize({ width: 393, height: 1_300 })
  await openApp(page, { link: 'vote/detail/5' })
  await expect(rows(page)).toHaveCount(7)
})

test('the vote page shows the cached leaders at once, and the whole ranking after a single request', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page)
  let requests = 0
  // The home has already been opened; holding this request shows what the page can display from
  // stored leaders alone.
  const release = await holdRequests(page, /\/vote_item\?.*artist/, (route) => {
    requests++
    return route.continue()
  })
  await page.getByRole('button', { name: '12월 첫눈 같은 목소리' }).click()
  const vote = page.locator('[data-page=VoteDetailPage]')
  await expect(vote.getByRole('heading', { name: '12월 첫눈 같은 목소리' })).toBeVisible()
  await expect(vote.getByRole('timer')).toBeVisible()
  // The user can vote for a leader before the other candidates have loaded.
  await vote.getByRole('button', { name: '서하린' }).click()
  await expect(page.getByRole('dialog', { name: '투표: 서하린' })).toContainText('루미나')
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog')).toBeHidden()

  // The ranking loads while a finger touches the screen.
  await vote.getByRole('button', { name: '서하린' }).dispatchEvent('pointerdown')
  release()
  await expect(rows(page).first()).toHaveText(/서하린.*31\.42%/)
  // The click lands on the last row, yet the dialog must open for the candidate under the earlier
  // `pointerdown`. A `detail` of 1 marks a click by a pointer; a keyboard click has 0.
  await rows(page).last().dispatchEvent('click', { detail: 1 })
  await expect(page.getByRole('dialog', { name: '투표: 서하린' })).toBeVisible()
  expect(requests).toBe(1)
})

test('the vote page of the PIC portal does not show the cached leaders of the vote portal', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address, 'admin')
  await openApp(page, { link: 'post/post-1' })
  await page.getByRole('button', { name: 'PIC', exact: true }).click()
  const release = await holdRequests(page, '**/rest/v1/pic_vote_item?*')
  const title = { name: '12월 첫눈 같은 목소리' }
  await page.getByRole('heading', title).click()
  const vote = page.locator('[data-page=VoteDetailPage]')
  await expect(vote.getByRole('heading', title)).toBeVisible()
  const leader = vote.getByRole('button', { name: '서하린' })
  // Both portals have a vote with this title, and the ranking of this one is still held, so a
  // leader visible now would come from the other's cache.
  await expect(leader).toBeHidden()
  release()
  await expect(leader).toBeVisible()
})

test('the ranking shows new votes of other users within seconds', async ({ page, world, openApp }) => {
  await openApp(page)
  await page.getByText('새해 첫 듀엣, 먼저 부를 사람은?').first().click()
  await expect(page.getByRole('heading', { name: '새해 첫 듀엣, 먼저 부를 사람은?' })).toBeVisible()
  await expect(rows(page)).toHaveText([/도윤재.*50\.00%/, /50\.00%/])

  // The bubble disappears automatically, so the test starts waiting before the vote.
  const bubble = page.getByText('1위와 1,000표 차이!').waitFor()
  await vote(page, world.address, 702, 1000)
  await bubble
  await expect(row(page, '50.90%').getByText('+1000')).toBeVisible()
  await expect(rows(page).first()).toHaveText(/50\.90%/)
  await expect(rows(page).last()).toHaveText(/도윤재.*49\.10%/)
})

test('the bubble with the distance to the leader moves to the new runner-up, and disappears after the user has seen it', async ({
  page,
  world,
  openApp,
}) => {
  // The first candidate leads by 300 before the page opens. The 500 votes for the other one then
  // turn this into 500 - 300 = 200, and the bubble changes rows.
  await vote(page, world.address, 701, 300)
  // At this low height the bubble can lie below the visible part until the test scrolls to it.
  await page.setViewportSize({ width: 393, height: 560 })
  await openApp(page, { link: 'vote/detail/7' })
  await expect(row(page, '안여름').getByRole('status')).toHaveText('1위와 300표 차이!')
  await vote(page, world.address, 702, 500)
  const bubble = row(page, '도윤재').getByRole('status')
  await expect(bubble).toHaveText('1위와 200표 차이!')
  await bubble.scrollIntoViewIfNeeded()
  await expect(bubble).toBeHidden()
})

test('a tap selects the candidate that was touched, even if the ranking changes before the finger is lifted', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'vote/detail/7' })
  // The finger goes down on the first candidate, whom 1,000 votes for the other push to the second
  // row before the click.
  await rows(page).first().dispatchEvent('pointerdown')
  await vote(page, world.address, 702, 1000)
  await expect(rows(page).first()).toHaveText(/50\.90%/)
  // The browser dispatches the click to the row that is now under the finger.
  await rows(page).first().dispatchEvent('click', { detail: 1 })
  await expect(page.getByRole('dialog', { name: '투표: 도윤재' })).toBeVisible()
})

test('the candidate search finds Korean initials', async ({ page, openApp }) => {
  await openApp(page, { link: 'vote/detail/1' })
  const search = page.getByRole('textbox')
  await search.fill('ㄷㅇㅈ')
  await expect(rows(page)).toHaveText([/도윤재/])
  // Moving a finger over the results has to take the focus from the search field.
  await rows(page).dispatchEvent('touchmove')
  await expect(search).not.toBeFocused()
  await search.fill('zzz')
  await expect(page.getByText('검색 결과가 없습니다.')).toBeVisible()
  await search.fill('')
  await expect(rows(page).first()).toHaveText(/서하린/)
})

test('the page of a cancelled or unknown vote shows a message and a way back', async ({ page, openApp }) => {
  for (const link of ['vote/detail/34', 'vote/detail/999999']) {
    // The blank page in between makes each link load the app anew.
    await page.goto('about:blank')
    await openApp(page, { link })
    await expect(page.getByText('취소되었거나 존재하지 않는 투표입니다.')).toBeVisible()
    await page.getByRole('button', { name: '뒤로' }).last().click()
    await expect(page.getByText('새해 첫 듀엣, 먼저 부를 사람은?').first()).toBeVisible()
  }
})

test('the vote page offers a retry if it does not load, and a failed refresh keeps the ranking', async ({
  page,
  openApp,
}) => {
  // Covers the vote and its candidates, so neither part of the page can load.
  const reads = /\/rest\/v1\/vote(_item)?\?/
  await page.route(reads, (route) => route.abort())
  await openApp(page, { link: 'vote/detail/1' })
  const retry = page.getByRole('button', { name: '재시도' })
  await expect(retry).toBeVisible()
  await page.unroute(reads)
  await retry.click()
  await expect(row(page, '서하린')).toBeVisible()

  await page.route(reads, (route) => route.abort())
  await pullToRefresh(page)
  await expect(page.getByText('오류가 발생했습니다.')).toBeVisible()
  await expect(row(page, '서하린')).toBeVisible()
})

test('the page of an upcoming vote switches to the countdown to its end when the vote starts', async ({
  page,
  openApp,
}) => {
  await page.clock.install()
  const start_at = new Date(Date.now() + 300_000).toISOString()
  await page.route(/rest\/v1\/vote\?.*id=eq\.21/, async (route) => {
    const response = await route.fetch()
    const vote = (await response.json()) as object | object[]
    // The answer can be a list or a single object, and both get the new start.
    const json = Array.isArray(vote) ? vote.map((one) => ({ ...one, start_at })) : { ...vote, start_at }
    await route.fulfill({ response, json })
  })
  await openApp(page, { link: 'vote/detail/21' })
  await expect(page.getByText('투표 시작까지')).toBeVisible()
  // Between 1:00 and 4:59 remain of the five minutes, which leaves room for a slow start.
  await expect(page.getByRole('timer')).toHaveText(/^00D00:0[1-4]:\d\d$/)
  // The clock of the phone is enough, without a network.
  await page.route('**/rest/v1/**', (route) => route.abort())
  // 310 seconds go past the start, which was 300 seconds away.
  await page.clock.fastForward(310_000)
  await expect(page.getByText('투표 시작까지')).toBeHidden()
  await expect(page.getByRole('timer')).toHaveText(/^1\dD/)
})
