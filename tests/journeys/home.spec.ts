/*
 * Covers the home page: its sections, the banner carousel, sharing, failed loads and the scroll
 * position after a return. Most tests shape the server's replies with routes before the
 * application opens, then compare what is on screen. Where time matters, a fake clock is installed
 * first and moved by hand, so carousel steps and the end of a vote need no real waiting.
 */
import { expect, pullToRefresh, serveWithoutCors, signInBeforeStart, test, type Page } from './journey'

const section = (page: Page, title: string) => page.getByRole('region', { name: title })
const firstVote = '12월 첫눈 같은 목소리'

/** The videos are on YouTube, on which no test may depend. */
test.beforeEach(({ context }) => context.route(/youtube\.com/, (route) => route.fulfill({ status: 404 })))

test('the home shows banners, running votes, rewards and videos', async ({ page, openApp }) => {
  await openApp(page)
  await expect(page.getByRole('button', { name: '겨울 무대의 주인공을 뽑아 주세요' })).toBeInViewport()
  await expect(section(page, '현재 진행중인 투표').getByRole('listitem').first()).toContainText('서하린31.4%')

  await section(page, '리워드 목록').getByRole('button', { name: '지하철 응원 광고 2주' }).click()
  await expect(page.getByText('서울 성동구 느티나무역 2번 출구 앞')).toBeVisible()
  await page.getByRole('button', { name: '닫기' }).click()

  // The wait is on the context because the video may open in another page. The request is reported
  // even though the route above answers it with 404.
  const opened = page.context().waitForEvent('request', (request) => request.url().includes('/watch?'))
  await section(page, '최신 영상').getByRole('button', { name: '뮤지컬 배우들의 목 푸는 법' }).click()
  expect((await opened).url()).toMatch(/v=quorvi-01$/)
})

test('the banner carousel advances automatically, starts again after the last banner, and pauses on keyboard focus', async ({
  page,
  openApp,
}) => {
  await page.clock.install()
  await page.route(/\/rest\/v1\/banner\?/, async (route) => {
    const response = await route.fetch()
    const [first, second, third] = (await response.json()) as object[]
    // The list is cut to three banners, so the fourth step has to return to the first. The third
    // loses its title, and the loop below finds it under the name 이벤트 3.
    await route.fulfill({ response, json: [first, second, { ...third, title: {} }] })
  })
  await openApp(page)
  const banner = (title: string) => page.getByRole('button', { name: title })
  // The clock also moves after the last check, so the loop ends with the carousel on its way to
  // 새벽정원, the banner that the next poll expects at the left edge.
  for (const title of ['겨울 무대', '새벽정원', '이벤트 3', '겨울 무대']) {
    await expect(banner(title)).toBeInViewport({ ratio: 0.99 })
    await page.clock.fastForward(4500)
  }

  const left = async () => (await banner('새벽정원').boundingBox())?.x
  await expect.poll(left).toBe(0)
  // Without an animation the next banner would be visible immediately if the carousel did not pause.
  await page.evaluate(() =>
    Object.assign(Element.prototype, {
      scrollTo(this: Element, { left = 0 }: ScrollToOptions) {
        this.scrollLeft = left
      },
    }),
  )
  await banner('새벽정원').focus()
  await page.clock.fastForward(4500)
  // Read once, without polling: with the instant scrollTo above, a carousel that ignored the focus
  // would already have moved.
  expect(await left()).toBe(0)
})

test('images load from a CDN without CORS headers', async ({ page, world, openApp }) => {
  const image = '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>'
  const cdn = await serveWithoutCors('image/svg+xml', image)
  // Before the application reads the URL of the CDN.
  await page.addInitScript(
    ([from, to]) =>
      document.addEventListener('readystatechange', () => {
        // The event first fires when the document is parsed but deferred scripts have not run, so
        // the element exists and can still be changed. When it fires again on completion, the old
        // URL is gone and nothing more is replaced.
        const configuration = document.querySelector('#configuration')!
        configuration.textContent = configuration.textContent.replaceAll(from!, to!)
      }),
    [`${world.address}/cdn`, cdn],
  )
  await openApp(page)
  const card = section(page, '현재 진행중인 투표').getByRole('listitem').first()
  // An image that failed to load has a natural width of 0, while this one reports 9.
  const isLoaded = (element: HTMLImageElement) => element.naturalWidth > 0
  await expect.poll(() => card.locator(`img[src^="${cdn}"]`).first().evaluate(isLoaded)).toBe(true)
})

test('the campaign of the store is shown on the home, but not in the community', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address)
  await openApp(page)
  const campaign = page.getByRole('button', { name: '별사탕 사면 보너스가 절반 더!' })
  await expect(campaign).toBeVisible()
  await page.evaluate(() => (location.hash = 'community/home'))
  // Waits for the community to render, so that the missing campaign is not just the sign of an
  // empty page.
  await expect(page.getByRole('button', { name: '오늘의 이야기를 남겨 보세요' })).toBeVisible()
  await expect(campaign).toBeHidden()
})

test('the banner carousel does not advance automatically if the user prefers reduced motion', async ({
  page,
  openApp,
}) => {
  // Set before the application opens, so that the preference already holds when the carousel
  // starts.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.clock.install()
  await openApp(page, { link: 'vote/detail/1' })
  await page.getByRole('button', { name: '뒤로' }).click()
  const first = page.getByRole('button', { name: '겨울 무대' })
  await expect(first).toBeInViewport({ ratio: 0.99 })
  await page.clock.fastForward(4500)
  await expect(first).toBeInViewport({ ratio: 0.99 })
})

test('home sections that fail to load offer a retry for all of them, and a failed refresh keeps what is shown', async ({
  page,
  openApp,
}) => {
  const failures = page.getByText('불러오지 못했습니다.')
  // Matches the requests for votes and videos but not those for rewards, hence two failure
  // messages beside a reward section that still loads.
  const requests = /\/rest\/v1\/(vote|media)\?/
  await page.route(requests, (route) => route.abort())
  await openApp(page)
  await expect(failures).toHaveCount(2)
  await expect(section(page, '리워드 목록').getByText('생일 카페 열기')).toBeVisible()
  await page.unroute(requests)
  // One press of the first retry button has to bring back both sections, as the checks below show.
  await page.getByRole('button', { name: '재시도' }).first().click()
  await expect(page.getByText(firstVote)).toBeVisible()
  await expect(page.getByText('뮤지컬 배우들의 목 푸는 법')).toBeVisible()
  await expect(failures).toHaveCount(0)

  await page.route(/\/rest\/v1\//, (route) => route.abort())
  await pullToRefresh(page)
  // Every REST request is aborted now, so there are three messages, yet the banner and the vote
  // loaded earlier have to stay.
  await expect(failures).toHaveCount(3)
  await expect(page.getByRole('button', { name: '겨울 무대' })).toBeVisible()
  await expect(page.getByText(firstVote)).toBeVisible()
})

test('a vote card is shared as an image with a short link, and does not change on screen', async ({
  page,
  openApp,
}) => {
  await openApp(page)
  const card = page.getByRole('listitem').filter({ hasText: firstVote })
  // The handle keeps the set inside the page, where the observer goes on adding to it during the
  // share. An observer reports once when it starts, so a height that does not change leaves one
  // entry. A card that shrank and grew back would leave at least two.
  const heights = await card.getByRole('heading').evaluateHandle((title) => {
    const all = new Set<number>()
    new ResizeObserver(([entry]) => all.add(entry!.contentRect.height)).observe(title.parentElement!)
    return all
  })
  const shareSheet = page.getByRole('dialog')
  // If the text has no short link, the expectation throws and toPass runs the whole block again,
  // which is why a sheet left open is closed first.
  await expect(async () => {
    // On a busy machine the short link may miss its timeout of three seconds. The long URL is shared then.
    if (await shareSheet.isVisible()) await page.keyboard.press('Escape')
    await card.getByRole('button', { name: '공유' }).click()
    await expect(shareSheet).toContainText(/#12월첫눈같은목소리 http\S+\/links\//)
  }).toPass()
  await expect(shareSheet.getByRole('img')).toBeVisible()
  // The card on screen keeps its buttons and its countdown.
  expect(await heights.evaluate((all) => all.size)).toBe(1)
})

test('the home keeps its scroll position while another page or tab is open, and then refetches the leaders', async ({
  page,
  openApp,
}) => {
  await page.clock.install()
  await openApp(page)
  const card = page.getByRole('listitem').filter({ hasText: '새해 첫 듀엣' })
  const tile = page.getByRole('button', { name: '생일 카페 열기' })
  await card.scrollIntoViewIfNeeded()
  await page.locator('[data-page=HomePage]').getByText('최신 영상').scrollIntoViewIfNeeded()
  // The box is relative to the viewport, so it stands for the scroll position.
  const position = await tile.boundingBox()
  // Without this check a missing tile would give null here and could match null again later.
  expect(position).not.toBeNull()

  // A normal click would scroll the card into view and so change the position under test. A
  // dispatched event does not scroll.
  await card.getByRole('button', { name: '새해 첫 듀엣' }).dispatchEvent('click')
  await expect(page.getByRole('heading', { name: '새해 첫 듀엣' })).toBeVisible()
  // Registered before going back, so that the refetch cannot be missed. The position is compared
  // after the new leaders have arrived, since their rendering could shift it.
  const leaders = page.waitForResponse(/rest\/v1\/vote\?.*visible_at/)
  await page.goBack()
  await leaders
  await expect.poll(() => tile.boundingBox()).toEqual(position)

  const tabs = page.getByRole('navigation')
  await tabs.getByRole('button', { name: '투표' }).click()
  await expect(tile).toBeHidden()
  await expect(page.locator('[data-page=VoteListPage]').getByRole('article').first()).toBeVisible()
  // The home is shown from the cache, although no request gets a response.
  await page.clock.fastForward(60_000)
  await page.route('**/rest/v1/**', () => {})
  await tabs.getByRole('button', { name: '홈' }).click()
  await expect.poll(() => tile.boundingBox()).toEqual(position)
  // The banner is above the scrolled area, so it is checked for being in the DOM, not in view.
  await expect(page.getByRole('button', { name: '겨울 무대' })).toBeAttached()
  await card.scrollIntoViewIfNeeded()
  await expect(card).toBeInViewport({ ratio: 0.99 })
})

test('the home returns to the same card even if a vote above it has ended', async ({ page, openApp }) => {
  await page.clock.install()
  // The vote ends 300 seconds from now. The later jump of 310 seconds passes that moment by ten.
  const stop_at = new Date(Date.now() + 300_000).toISOString()
  let isOver = false
  await page.route(/rest\/v1\/vote\?.*visible_at/, async (route) => {
    const response = await route.fetch()
    const votes = (await response.json()) as Array<{ id: number }>
    // Vote 1 gets the near end time while it runs and is dropped once isOver is set; the others
    // pass through. With votes 1 and 2, the reply is first both and later just 2.
    const json = votes.flatMap((vote) => (vote.id !== 1 ? [vote] : isOver ? [] : [{ ...vote, stop_at }]))
    await route.fulfill({ response, json })
  })
  await openApp(page)
  const card = page.getByRole('listitem').filter({ hasText: '새해 첫 듀엣' })
  await card.scrollIntoViewIfNeeded()
  await card.getByRole('button', { name: '새해 첫 듀엣' }).click()
  await expect(page.getByRole('heading', { name: '새해 첫 듀엣' })).toBeVisible()
  // Set before the clock moves, so that any refetch caused by the jump already gets the list
  // without the ended vote.
  isOver = true
  await page.clock.fastForward(310_000)
  await expect(page.getByText(firstVote)).toHaveCount(0)
  const leaders = page.waitForResponse(/rest\/v1\/vote\?.*visible_at/)
  await page.goBack()
  await leaders
  // The content above the card has become shorter, so restoring the old pixel offset alone could
  // leave the card out of place.
  await expect(card).toBeInViewport({ ratio: 0.99 })
})
