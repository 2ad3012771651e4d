import { closedService, expect, pullDown, stayedSignedIn, test, type Page } from './journey'

const section = (page: Page, title: string) => page.getByRole('region', { name: title })
const firstVote = '12월 첫눈 같은 목소리'

/** The videos lie at another company, which no test asks. */
test.beforeEach(({ context }) => context.route(/youtube\.com/, (route) => route.fulfill({ status: 404 })))

test('the home shows what runs, what it brings and what is new', async ({ page, openApp }) => {
  await openApp(page)
  await expect(page.getByRole('button', { name: '겨울 무대의 주인공을 뽑아 주세요' })).toBeInViewport()
  await expect(section(page, '현재 진행중인 투표').getByRole('listitem').first()).toContainText('서하린31.4%')

  await section(page, '리워드 목록').getByRole('button', { name: '지하철 응원 광고 2주' }).click()
  await expect(page.getByText('서울 성동구 느티나무역 2번 출구 앞')).toBeVisible()
  await page.getByRole('button', { name: '닫기' }).click()

  const opened = page.context().waitForEvent('request', (request) => request.url().includes('/watch?'))
  await section(page, '최신 영상').getByRole('button', { name: '뮤지컬 배우들의 목 푸는 법' }).click()
  expect((await opened).url()).toMatch(/v=quorvi-01$/)
})

test('the banners follow each other and start again after the last, and wait for the keyboard', async ({
  page,
  openApp,
}) => {
  await page.clock.install()
  await page.route(/\/rest\/v1\/banner\?/, async (route) => {
    const response = await route.fetch()
    const [first, second, third] = (await response.json()) as object[]
    await route.fulfill({ response, json: [first, second, { ...third, title: {} }] })
  })
  await openApp(page)
  const banner = (title: string) => page.getByRole('button', { name: title })
  for (const title of ['겨울 무대', '새벽정원', '이벤트 3', '겨울 무대']) {
    await expect(banner(title)).toBeInViewport({ ratio: 0.99 })
    await page.clock.fastForward(4500)
  }

  const place = async () => (await banner('새벽정원').boundingBox())?.x
  await expect.poll(place).toBe(0)
  // Without the glide the next one would stand there at once.
  await page.evaluate(() =>
    Object.assign(Element.prototype, {
      scrollTo(this: Element, { left = 0 }: ScrollToOptions) {
        this.scrollLeft = left
      },
    }),
  )
  await banner('새벽정원').focus()
  await page.clock.fastForward(4500)
  expect(await place()).toBe(0)
})

test('pictures come also from a service that lets no page read them', async ({ page, world, openApp }) => {
  const picture = '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>'
  const elsewhere = await closedService('image/svg+xml', picture)
  // Before the application reads where its pictures are.
  await page.addInitScript(
    ([from, to]) =>
      document.addEventListener('readystatechange', () => {
        const configuration = document.querySelector('#configuration')!
        configuration.textContent = configuration.textContent.replaceAll(from!, to!)
      }),
    [`${world.address}/cdn`, elsewhere],
  )
  await openApp(page)
  const card = section(page, '현재 진행중인 투표').getByRole('listitem').first()
  const isThere = (picture: HTMLImageElement) => picture.naturalWidth > 0
  await expect.poll(() => card.locator(`img[src^="${elsewhere}"]`).first().evaluate(isThere)).toBe(true)
})

test('what the store promotes shows on the home alone', async ({ page, world, openApp }) => {
  await stayedSignedIn(page, world.address)
  await openApp(page)
  const campaign = page.getByRole('button', { name: '별사탕 사면 보너스가 절반 더!' })
  await expect(campaign).toBeVisible()
  await page.evaluate(() => (location.hash = 'community/home'))
  await expect(page.getByRole('button', { name: '오늘의 이야기를 남겨 보세요' })).toBeVisible()
  await expect(campaign).toBeHidden()
})

test('for who asks for less motion the banners wait for a finger', async ({ page, openApp }) => {
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.clock.install()
  await openApp(page, { link: 'vote/detail/1' })
  await page.getByRole('button', { name: '뒤로' }).click()
  const first = page.getByRole('button', { name: '겨울 무대' })
  await expect(first).toBeInViewport({ ratio: 0.99 })
  await page.clock.fastForward(4500)
  await expect(first).toBeInViewport({ ratio: 0.99 })
})

test('parts that cannot be read say so and take nothing away; one tap tries them all again', async ({
  page,
  openApp,
}) => {
  const failures = page.getByText('불러오지 못했습니다.')
  const some = /\/rest\/v1\/(vote|media)\?/
  await page.route(some, (route) => route.abort())
  await openApp(page)
  await expect(failures).toHaveCount(2)
  await expect(section(page, '리워드 목록').getByText('생일 카페 열기')).toBeVisible()
  await page.unroute(some)
  await page.getByRole('button', { name: '재시도' }).first().click()
  await expect(page.getByText(firstVote)).toBeVisible()
  await expect(page.getByText('뮤지컬 배우들의 목 푸는 법')).toBeVisible()
  await expect(failures).toHaveCount(0)

  await page.route(/\/rest\/v1\//, (route) => route.abort())
  await pullDown(page)
  await expect(failures).toHaveCount(3)
  await expect(page.getByRole('button', { name: '겨울 무대' })).toBeVisible()
  await expect(page.getByText(firstVote)).toBeVisible()
})

test('a card goes out as a picture with a short link', async ({ page, openApp }) => {
  await openApp(page)
  const card = page.getByRole('listitem').filter({ hasText: firstVote })
  const heights = await card.getByRole('heading').evaluateHandle((title) => {
    const seen = new Set<number>()
    new ResizeObserver(([face]) => seen.add(face!.contentRect.height)).observe(title.parentElement!)
    return seen
  })
  const shared = page.getByRole('dialog')
  await expect(async () => {
    // Where the machine is too busy for a short link within its three seconds, the long one has gone out.
    if (await shared.isVisible()) await page.keyboard.press('Escape')
    await card.getByRole('button', { name: '공유' }).click()
    await expect(shared).toContainText(/#12월첫눈같은목소리 http\S+\/links\//)
  }).toPass()
  await expect(shared.getByRole('img')).toBeVisible()
  // The card on screen kept its buttons and its clock.
  expect(await heights.evaluate((seen) => seen.size)).toBe(1)
})

test('who comes back from a vote, or from another tab, finds the home as it was, with the present leaders', async ({
  page,
  openApp,
}) => {
  await page.clock.install()
  await openApp(page)
  const card = page.getByRole('listitem').filter({ hasText: '새해 첫 듀엣' })
  const tile = page.getByRole('button', { name: '생일 카페 열기' })
  await card.scrollIntoViewIfNeeded()
  await page.locator('[data-page=HomePage]').getByText('최신 영상').scrollIntoViewIfNeeded()
  const place = await tile.boundingBox()
  expect(place).not.toBeNull()

  await card.getByRole('button', { name: '새해 첫 듀엣' }).dispatchEvent('click')
  await expect(page.getByRole('heading', { name: '새해 첫 듀엣' })).toBeVisible()
  const leaders = page.waitForResponse(/rest\/v1\/vote\?.*visible_at/)
  await page.goBack()
  await leaders
  await expect.poll(() => tile.boundingBox()).toEqual(place)

  const tabs = page.getByRole('navigation')
  await tabs.getByRole('button', { name: '투표' }).click()
  await expect(tile).toBeHidden()
  await expect(page.locator('[data-page=VoteListPage]').getByRole('article').first()).toBeVisible()
  // Nobody waits for what they have just seen.
  await page.clock.fastForward(60_000)
  await page.route('**/rest/v1/**', () => {})
  await tabs.getByRole('button', { name: '홈' }).click()
  await expect.poll(() => tile.boundingBox()).toEqual(place)
  await expect(page.getByRole('button', { name: '겨울 무대' })).toBeAttached()
  await card.scrollIntoViewIfNeeded()
  await expect(card).toBeInViewport({ ratio: 0.99 })
})

test('who comes back finds the same card, also when a vote before it has ended meanwhile', async ({
  page,
  openApp,
}) => {
  await page.clock.install()
  const stop_at = new Date(Date.now() + 300_000).toISOString()
  let isOver = false
  await page.route(/rest\/v1\/vote\?.*visible_at/, async (route) => {
    const answer = await route.fetch()
    const votes = (await answer.json()) as Array<{ id: number }>
    const json = votes.flatMap((vote) => (vote.id !== 1 ? [vote] : isOver ? [] : [{ ...vote, stop_at }]))
    await route.fulfill({ response: answer, json })
  })
  await openApp(page)
  const card = page.getByRole('listitem').filter({ hasText: '새해 첫 듀엣' })
  await card.scrollIntoViewIfNeeded()
  await card.getByRole('button', { name: '새해 첫 듀엣' }).click()
  await expect(page.getByRole('heading', { name: '새해 첫 듀엣' })).toBeVisible()
  isOver = true
  await page.clock.fastForward(310_000)
  await expect(page.getByText(firstVote)).toHaveCount(0)
  const leaders = page.waitForResponse(/rest\/v1\/vote\?.*visible_at/)
  await page.goBack()
  await leaders
  await expect(card).toBeInViewport({ ratio: 0.99 })
})
