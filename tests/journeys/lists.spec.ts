/*
 * Drives the vote list, the PIC portal, the video list and the skeleton of a list in a browser,
 * and checks which rows load and what stays in place. Where a test needs a failure, other times or
 * a pending answer, it puts a route between the page and the backend. Playwright asks the route
 * that was added last first, so the order of `route` and `unroute` calls decides which answer the
 * page gets. Routes, the clock and the signed-in user have to be ready before `openApp` if the
 * first load depends on them. `prepareReturn` gives two of the tests such a setup, and a function
 * to call later.
 */
import { readFile } from 'node:fs/promises'

import { expect, signInBeforeStart, swipe, test, type Page } from './journey'

/**
 * Without `exact`, a name would also match longer button names that contain it.
 */
const tab = (page: Page, name: string) => page.getByRole('navigation').getByRole('button', { name, exact: true })
const cards = (page: Page) => page.locator('[data-page=VoteListPage]').getByRole('article')

/**
 * The filter button is matched only by the beginning of its name, so the rest may differ from one
 * call to the next.
 */
async function filterByStatus(page: Page, status: string) {
  await page.getByRole('button', { name: /^투표, / }).click()
  await page.getByRole('menuitemradio', { name: status }).click()
  // While it fades out, the next menu would open beside it.
  await expect(page.getByRole('menu')).toBeHidden()
}

/** Scrolls to the end of the loaded rows and returns their number. */
const scrollToEnd = (page: Page) =>
  page
    .locator('[data-page=VoteListPage]')
    .getByRole('list')
    .first()
    .evaluate((list) => {
      // The element that scrolls is two levels above the list. If it is missing, nothing scrolls,
      // but the rows are still counted.
      const scroller = list.parentElement?.parentElement
      scroller?.scrollTo({ top: scroller.scrollHeight, behavior: 'instant' })
      // Counted right after the scroll, before the rows that it requests can arrive. Callers
      // therefore poll: each attempt scrolls to the new end and counts again.
      return list.children.length
    })

test('the vote list filters by status, loads more votes on scrolling, and restores its scroll position', async ({
  page,
  openApp,
}) => {
  await openApp(page)
  await tab(page, '투표').click()
  await expect(cards(page).first()).toContainText('12월 첫눈 같은 목소리')
  await expect(cards(page).first()).toContainText(/도윤재.*서하린.*한이솔/)

  await filterByStatus(page, '예정됨')
  await expect(cards(page).first()).toContainText('1월에 태어난 별에게')
  await expect(cards(page).first().getByRole('listitem')).toHaveCount(6)

  await filterByStatus(page, '종료됨')
  // Six digits or commas in a row: "12,345" matches, but "1,234" is one character too short.
  await expect(cards(page).first()).toContainText(/종료됨.*[\d,]{6}/)
  // `nth(60)` below is the 61st row, so more than 60 rows have to be loaded.
  await expect.poll(() => scrollToEnd(page)).toBeGreaterThan(60)
  const card = page.locator('[data-page=VoteListPage] ul > li').nth(60)
  await card.evaluate((element) => element.scrollIntoView({ behavior: 'instant' }))
  // Read before the tap, because the title identifies the vote on its own page and again in the
  // list after going back. `card` is looked up anew by its index, so the 61st row must again be
  // this vote.
  const title = await card.getByRole('heading').innerText()
  await card.getByRole('heading').click()
  await expect(page.locator('[data-page=VoteDetailPage]').getByRole('heading', { name: title })).toBeVisible()
  await page.goBack()
  await expect(card.getByRole('heading', { name: title })).toBeInViewport()
})

// The finger starts 80 pixels above the lower edge and stops at 200: it moves from 400 to 200 on
// the lower screen, and from 536 to 200 on the higher one.
for (const height of [480, 616]) {
  test(`a swipe scrolls past the first vote card on a screen ${height} pixels high`, async ({ page, openApp }) => {
    await page.setViewportSize({ width: 360, height })
    await openApp(page, { link: 'vote/list', language: 'en' })
    await expect(cards(page).first()).toBeInViewport()
    // One swipe may not be enough, so it is repeated until the card is out of view. The short
    // timeout inside starts the next attempt early.
    await expect(async () => {
      await swipe(page, height - 80, 200)
      await expect(cards(page).first()).not.toBeInViewport({ timeout: 1000 })
    }).toPass()
  })
}

test('the saved image of a vote card shows the photos of the candidates on its current page', async ({
  page,
  openApp,
}) => {
  await page.setViewportSize({ width: 360, height: 592 })
  await openApp(page, { link: 'vote/list' })
  await filterByStatus(page, '예정됨')
  const card = cards(page).first()
  await card.getByRole('button', { name: '다음 페이지' }).click()
  await expect(card).toContainText('2/2')
  // Waiting starts before the tap, so the download cannot be missed. The same order is used for
  // other events in these tests.
  const download = page.waitForEvent('download')
  await card.getByRole('button', { name: '저장' }).click()
  const image = await readFile(await (await download).path(), 'base64')
  const photoColors = await page.evaluate(async (png) => {
    const bitmap = await createImageBitmap(await (await fetch(`data:image/png;base64,${png}`)).blob())
    // The canvas is half as wide and a quarter as high as the image. The negative offsets pick the
    // part to examine: for an image of 800 by 1200 pixels, the canvas holds x from 50 to 450 and y
    // from 600 to 900.
    const [width, height] = [bitmap.width / 2, bitmap.height / 4]
    const canvas = new OffscreenCanvas(width, height).getContext('2d')!
    canvas.drawImage(bitmap, -width / 8, -height * 2)
    // Seen as 32-bit numbers, the four bytes of a pixel become one value, so the set counts
    // different colors. A plain area in place of the photos would give very few.
    return new Set(new Uint32Array(canvas.getImageData(0, 0, width, height).data.buffer)).size
  }, image)
  expect(photoColors).toBeGreaterThan(100)
})

test('a vote card shows equal ranks for a tie and none before the first vote, and updates when its vote starts or ends', async ({
  page,
  openApp,
}) => {
  // Installed before the application loads, so that its timers and dates follow the clock that
  // `fastForward` moves.
  await page.clock.install()
  // The vote starts in 5 minutes and ends in 15.
  const [start_at, stop_at] = [300_000, 900_000].map((wait) => new Date(Date.now() + wait).toISOString())
  await page.route('**/rest/v1/vote?*', async (route) => {
    const response = await route.fetch()
    const votes = (await response.json()) as Array<{ id: number }>
    // Only vote 21 gets the new times. The others pass through as the server sent them.
    const json = votes.map((vote) => (vote.id === 21 ? { ...vote, start_at, stop_at } : vote))
    await route.fulfill({ response, json })
  })
  await openApp(page, { link: 'vote/list' })
  const duet = cards(page).filter({ hasText: '새해 첫 듀엣' })
  // The list snaps, so it is scrolled by one visible height at a time until this card comes into
  // view.
  await expect(async () => {
    await page.locator('[data-page=VoteListPage] .snap-y').evaluate((list) => list.scrollBy({ top: list.clientHeight }))
    await expect(duet).toBeInViewport({ timeout: 500 })
  }).toPass()
  await expect(duet).toContainText(/순위 1.*VS.*순위 1/)

  await filterByStatus(page, '예정됨')
  const card = cards(page).first()
  await expect(card).toContainText('투표 시작까지')
  // The clock of the phone is enough, without a network.
  await page.route('**/rest/v1/**', (route) => route.abort())
  // 310 seconds is 10 past the start. About 590 seconds remain until the end, which the card shows
  // as 00D00:09:50 or slightly less.
  await page.clock.fastForward(310_000)
  await expect(card).toContainText(/^1월에 태어난 별에게00D00:0\d:\d\d/)
  await expect(card.getByRole('listitem')).toHaveCount(3)
  await expect(card).not.toContainText('순위')
  // Now 910 seconds have passed, 10 more than the end at 900.
  await page.clock.fastForward(600_000)
  await expect(card).toContainText('종료됨')

  // When the user returns to the app, the whole list is refetched, not only this vote.
  await page.route('**/rest/v1/vote?*id=eq.*', (route) => route.abort())
  // Removes the changed times and the simulated loss of network, but keeps the block on requests
  // for a single vote. Only a refetch of the list can bring back the server's own times, with
  // which the vote has not started yet.
  await page.unroute('**/rest/v1/vote?*')
  await page.unroute('**/rest/v1/**')
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(card).toContainText('투표 시작까지')
})

/** Returns a function that ends the first vote while the user is in another app, and then returns to this one. */
async function prepareReturn(page: Page): Promise<() => Promise<void>> {
  // Call this function before `openApp`: both the clock and the route have to be in place for the
  // first load.
  await page.clock.install()
  const stop_at = new Date(Date.now() + 300_000).toISOString()
  let filter = ''
  // The handler reads `filter` at each request, so the returned function can change later answers
  // without a new route.
  await page.route('**/rest/v1/**', async (route) => {
    const url = route.request().url()
    const isVoteList = url.includes('/vote?')
    const response = await route.fetch({ url: isVoteList ? url + filter : url })
    // The `Date` header would set the server time back after `fastForward`.
    const headers = { ...response.headers(), date: '' }
    if (!isVoteList) return route.fulfill({ response, headers })
    const votes = (await response.json()) as Array<{ id: number }>
    // Vote 1 ends in 5 minutes, so the page itself knows the end time that `fastForward` will
    // pass.
    const json = votes.map((vote) => (vote.id === 1 ? { ...vote, stop_at } : vote))
    await route.fulfill({ response, headers, json })
  })
  return async () => {
    // Set before the clock moves, so that a refetch caused by the clock also leaves out vote 1.
    filter = '&id=neq.1'
    await page.clock.fastForward(310_000)
    const isRefetched = page.waitForResponse('**/rest/v1/vote?*')
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    // The response has arrived, but the page may not have rendered it yet. Callers continue with
    // expectations that retry.
    await isRefetched
  }
}

test('the vote list stays at the same card when the user returns after a vote above it has ended', async ({
  page,
  openApp,
}) => {
  const returnToApp = await prepareReturn(page)
  await openApp(page, { link: 'vote/list' })
  await expect.poll(() => scrollToEnd(page)).toBeGreaterThan(10)
  const card = page.locator('[data-page=VoteListPage] ul > li').nth(12)
  await card.evaluate((element) => element.scrollIntoView({ behavior: 'instant' }))
  const title = await card.getByRole('heading').innerText()
  await returnToApp()
  // The vote was at index 12. One row above it is gone, so it is now at index 11.
  await expect(page.locator('[data-page=VoteListPage] ul > li').nth(11)).toContainText(title)
  await expect(page.getByRole('heading', { name: title })).toBeInViewport()
})

test('the PIC portal stays at the same vote when the user returns after one above it has ended', async ({
  page,
  world,
  openApp,
}) => {
  const returnToApp = await prepareReturn(page)
  await signInBeforeStart(page, world.address, 'admin')
  await openApp(page, { link: 'post/post-1' })
  await page.getByRole('button', { name: 'PIC', exact: true }).click()
  const [ended, vote] = ['12월 첫눈 같은 목소리', '새해 첫 듀엣'].map((name) => page.getByRole('heading', { name }))
  await expect(ended!).toBeVisible()
  // The wheel scrolls what is under the mouse, so the mouse has to be over the portal first.
  await page.mouse.move(200, 500)
  await expect(async () => {
    await page.mouse.wheel(0, 300)
    // Without a box the value is undefined, which also fails the comparison, and the wheel turns
    // again.
    expect((await vote!.boundingBox({ timeout: 500 }))?.y).toBeLessThan(350)
  }).toPass()
  const position = await vote!.boundingBox()
  await returnToApp()
  // Checked before the position, which would otherwise match at once while the old list is still
  // shown.
  await expect(ended!).toHaveCount(0)
  await expect.poll(() => vote!.boundingBox()).toEqual(position)
})

test('the vote list offers a retry if loading more votes fails', async ({ page, openApp }) => {
  // Matches only vote requests with an `or` parameter. The first rows load without it, so only
  // loading more fails.
  const nextPage = /\/rest\/v1\/vote\?.*&or=/
  await page.route(nextPage, (route) => route.abort())
  await openApp(page)
  await tab(page, '투표').click()
  await expect(cards(page).first()).toBeVisible()
  await scrollToEnd(page)
  await expect(page.getByText('불러오지 못했습니다.')).toBeVisible()
  await page.unroute(nextPage)
  await page.getByRole('button', { name: '재시도' }).click()
  await expect.poll(() => scrollToEnd(page)).toBeGreaterThan(10)
})

test('the video list renders a full screen in its first frame, plays a video on tap, and loads all on scrolling', async ({
  page,
  openApp,
}) => {
  await openApp(page)
  // Not awaited here: the loop has to be running before the tap. It returns the number of articles
  // in the first frame that has any, so rows added in later frames do not count.
  const inFirstFrame = page.evaluate(async () => {
    for (;;) {
      await new Promise(requestAnimationFrame)
      const { length } = document.querySelectorAll('[data-page=VoteMediaListPage] article')
      if (length > 0) return length
    }
  })
  await tab(page, '미디어').click()
  expect(await inFirstFrame).toBeGreaterThan(2)
  const videos = page.locator('[data-page=VoteMediaListPage]')
  // Waits on the context, which also reports requests from pages other than this one.
  const opened = page.context().waitForEvent('request', (request) => request.url().includes('/watch?'))
  await videos.getByRole('button', { name: '뮤지컬 배우들의 목 푸는 법' }).click()
  expect((await opened).url()).toMatch(/v=quorvi-01$/)
  await expect(async () => {
    await page.mouse.move(200, 400)
    await page.mouse.wheel(0, 5000)
    await expect(videos.getByText(/소식 1화/)).toBeVisible({ timeout: 500 })
  }).toPass()
})

test('tab panels and the skeleton of a list do not move after their first frame', async ({ page, world, openApp }) => {
  // The handler does nothing, so the request stays pending and the skeleton stays on the screen
  // long enough to be measured.
  await page.route('**/rest/v1/vote_pick?*', () => {})
  await signInBeforeStart(page, world.address)
  await openApp(page)
  await page.evaluate(() => {
    const positions = new Set<string>()
    Object.assign(window, { positions })
    // Runs in each frame and keeps entries such as "tabpanel 96". The set lives on `window`, where
    // `shift` can read it later.
    const record = () => {
      for (const element of document.querySelectorAll('[role=tabpanel], [data-page=VoteHistoryPage] [role=status]'))
        if (element.checkVisibility()) positions.add(`${element.role} ${element.getBoundingClientRect().top}`)
      requestAnimationFrame(record)
    }
    record()
  })
  /** Returns the pixels between the highest and the lowest position of the elements with this role. */
  const shift = async (role: string) => {
    const all = await page.evaluate(() => [...(window as unknown as { positions: Set<string> }).positions])
    // From "tabpanel 96" and "tabpanel 100" come the tops 96 and 100, a shift of 4. With no
    // entries the result is -Infinity, which fails the check, so polling goes on.
    const tops = all.filter((entry) => entry.startsWith(role)).map((entry) => Number(entry.split(' ')[1]))
    return Math.max(...tops) - Math.min(...tops)
  }
  await tab(page, '상점').click()
  await page.getByRole('tab', { name: '무료 충전소' }).click()
  await page.getByRole('button', { name: '시청' }).first().waitFor()
  // A precision of -1 allows a difference of less than 5 pixels. The set only grows, so polling
  // can wait for a first entry but cannot hide a larger shift.
  await expect.poll(() => shift('tabpanel')).toBeCloseTo(0, -1)

  await page.getByRole('button', { name: '내 페이지' }).click()
  await page.getByRole('button', { name: '나의 투표 이력' }).click()
  await page.locator('[data-page=VoteHistoryPage]').getByRole('status').waitFor()
  await expect.poll(() => shift('status')).toBeCloseTo(0, -1)
})
