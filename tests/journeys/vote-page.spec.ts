import { callerOf, expect, pullDown, stayedSignedIn, test, type Page } from './journey'

const ranking = (page: Page) => page.locator('[data-page=VoteDetailPage]').getByRole('list').last()
const row = (page: Page, name: string) => ranking(page).getByRole('listitem').filter({ hasText: name })
const places = (page: Page) => ranking(page).getByRole('button')

/** Somebody else, somewhere else, gives a candidate candy. */
async function vote(page: Page, address: string, voteItemId: number, amount: number): Promise<void> {
  const { headers } = await callerOf(page, address, 'rich')
  const data = {
    vote_id: Math.floor(voteItemId / 100),
    vote_item_id: voteItemId,
    amount: String(amount),
    request_id: crypto.randomUUID(),
  }
  const answer = await page.request.post(`${address}/functions/v1/voting-v2`, { headers, data })
  expect(answer.ok(), await answer.text()).toBe(true)
}

test('a ranking that has room on the screen shows everybody, although it is never scrolled', async ({
  page,
  openApp,
}) => {
  await page.setViewportSize({ width: 393, height: 1_300 })
  await openApp(page, { link: 'vote/detail/5' })
  await expect(places(page)).toHaveCount(7)
})

test('a vote opens with what the home knows of it, and its candidates come in one piece', async ({
  page,
  world,
  openApp,
}) => {
  await stayedSignedIn(page, world.address)
  await openApp(page)
  let answer = () => {}
  const isAnswered = new Promise<void>((resolve) => (answer = resolve))
  const asked: string[] = []
  await page.route(/\/vote_item\?.*artist/, async (route) => {
    asked.push(route.request().url())
    await isAnswered
    await route.continue()
  })
  await page.getByRole('button', { name: '12월 첫눈 같은 목소리' }).click()
  const vote = page.locator('[data-page=VoteDetailPage]')
  await expect(vote.getByRole('heading', { name: '12월 첫눈 같은 목소리' })).toBeVisible()
  await expect(vote.getByRole('timer')).toBeVisible()
  // Who only came for the leader need not wait for the others.
  await vote.getByRole('button', { name: '서하린' }).click()
  await expect(page.getByRole('dialog', { name: '투표: 서하린' })).toContainText('루미나')
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog')).toBeHidden()

  // The ranking comes while a finger is down.
  await vote.getByRole('button', { name: '서하린' }).dispatchEvent('pointerdown')
  answer()
  await expect(places(page).first()).toHaveText(/서하린.*31\.42%/)
  await places(page).last().dispatchEvent('click', { detail: 1 })
  await expect(page.getByRole('dialog', { name: '투표: 서하린' })).toBeVisible()
  expect(asked).toHaveLength(1)
})

test('in the picture portal nobody votes for a candidate of the cards, which show the other portal’s', async ({
  page,
  world,
  openApp,
}) => {
  await stayedSignedIn(page, world.address, 'admin')
  await openApp(page, { link: 'post/post-1' })
  await page.getByRole('button', { name: 'PIC', exact: true }).click()
  let answer = () => {}
  const isAnswered = new Promise<void>((resolve) => (answer = resolve))
  await page.route('**/rest/v1/pic_vote_item?*', async (route) => {
    await isAnswered
    await route.continue()
  })
  const title = { name: '12월 첫눈 같은 목소리' }
  await page.getByRole('heading', title).click()
  const vote = page.locator('[data-page=VoteDetailPage]')
  await expect(vote.getByRole('heading', title)).toBeVisible()
  const leader = vote.getByRole('button', { name: '서하린' })
  await expect(leader).toBeHidden()
  answer()
  await expect(leader).toBeVisible()
})

test('the ranking follows what others vote', async ({ page, world, openApp }) => {
  await openApp(page)
  await page.getByText('새해 첫 듀엣, 먼저 부를 사람은?').first().click()
  await expect(page.getByRole('heading', { name: '새해 첫 듀엣, 먼저 부를 사람은?' })).toBeVisible()
  await expect(places(page)).toHaveText([/도윤재.*50\.00%/, /50\.00%/])

  // It goes by itself, so it is waited for from before it comes.
  const bubble = page.getByText('1위와 1,000표 차이!').waitFor()
  await vote(page, world.address, 702, 1000)
  await bubble
  await expect(row(page, '50.90%').getByText('+1000')).toBeVisible()
  await expect(places(page).first()).toHaveText(/50\.90%/)
  await expect(places(page).last()).toHaveText(/도윤재.*49\.10%/)
})

test('the bubble over the second place follows the votes, and goes once it has been seen', async ({
  page,
  world,
  openApp,
}) => {
  await vote(page, world.address, 701, 300)
  await page.setViewportSize({ width: 393, height: 560 })
  await openApp(page, { link: 'vote/detail/7' })
  await expect(row(page, '안여름').getByRole('status')).toHaveText('1위와 300표 차이!')
  await vote(page, world.address, 702, 500)
  const bubble = row(page, '도윤재').getByRole('status')
  await expect(bubble).toHaveText('1위와 200표 차이!')
  await bubble.scrollIntoViewIfNeeded()
  await expect(bubble).toBeHidden()
})

test('a ranking that moves under a finger does not change who is tapped', async ({ page, world, openApp }) => {
  await stayedSignedIn(page, world.address)
  await openApp(page, { link: 'vote/detail/7' })
  await places(page).first().dispatchEvent('pointerdown')
  await vote(page, world.address, 702, 1000)
  await expect(places(page).first()).toHaveText(/50\.90%/)
  // The browser's own click goes to whoever is there by then.
  await places(page).first().dispatchEvent('click', { detail: 1 })
  await expect(page.getByRole('dialog', { name: '투표: 도윤재' })).toBeVisible()
})

test('initials find a candidate', async ({ page, openApp }) => {
  await openApp(page, { link: 'vote/detail/1' })
  const search = page.getByRole('textbox')
  await search.fill('ㄷㅇㅈ')
  await expect(places(page)).toHaveText([/도윤재/])
  await places(page).dispatchEvent('touchmove')
  await expect(search).not.toBeFocused()
  await search.fill('zzz')
  await expect(page.getByText('검색 결과가 없습니다.')).toBeVisible()
  await search.fill('')
  await expect(places(page).first()).toHaveText(/서하린/)
})

test('a vote that was withdrawn or never there says so and leads back', async ({ page, openApp }) => {
  for (const link of ['vote/detail/34', 'vote/detail/999999']) {
    await page.goto('about:blank')
    await openApp(page, { link })
    await expect(page.getByText('취소되었거나 존재하지 않는 투표입니다.')).toBeVisible()
    await page.getByRole('button', { name: '뒤로' }).last().click()
    await expect(page.getByText('새해 첫 듀엣, 먼저 부를 사람은?').first()).toBeVisible()
  }
})

test('a page that cannot be read can be tried again, and a failed reload keeps what it shows', async ({
  page,
  openApp,
}) => {
  const reads = /\/rest\/v1\/vote(_item)?\?/
  await page.route(reads, (route) => route.abort())
  await openApp(page, { link: 'vote/detail/1' })
  const retry = page.getByRole('button', { name: '재시도' })
  await expect(retry).toBeVisible()
  await page.unroute(reads)
  await retry.click()
  await expect(row(page, '서하린')).toBeVisible()

  await page.route(reads, (route) => route.abort())
  await pullDown(page)
  await expect(page.getByText('오류가 발생했습니다.')).toBeVisible()
  await expect(row(page, '서하린')).toBeVisible()
})

test('a vote that opens while somebody waits on its page counts down to its end', async ({ page, openApp }) => {
  await page.clock.install()
  const start_at = new Date(Date.now() + 300_000).toISOString()
  await page.route(/rest\/v1\/vote\?.*id=eq\.21/, async (route) => {
    const answer = await route.fetch()
    const vote = (await answer.json()) as object | object[]
    const soon = Array.isArray(vote) ? vote.map((one) => ({ ...one, start_at })) : { ...vote, start_at }
    await route.fulfill({ response: answer, json: soon })
  })
  await openApp(page, { link: 'vote/detail/21' })
  await expect(page.getByText('투표 시작까지')).toBeVisible()
  await expect(page.getByRole('timer')).toHaveText(/^00D00:0[1-4]:\d\d$/)
  // Nothing can be read at that moment: the phone's own clock is enough.
  await page.route('**/rest/v1/**', (route) => route.abort())
  await page.clock.fastForward(310_000)
  await expect(page.getByText('투표 시작까지')).toBeHidden()
  await expect(page.getByRole('timer')).toHaveText(/^1\dD/)
})
