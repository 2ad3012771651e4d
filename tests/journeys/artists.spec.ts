/*
 * Drives the bookmarks of artists and the request of an artist for a vote. `signInBeforeStart` has
 * to precede `openApp`, so that the app starts with a signed-in user. A star tells its state by
 * `aria-pressed`, and the order of the stars is that of the rows.
 */
import { expect, signInBeforeStart, test, type Page } from './journey'

/**
 * The name matches as a part of the label, so an empty one finds the stars of all rows shown.
 */
const bookmark = (page: Page, name: string) => page.getByRole('button', { name: `북마크: ${name}` })

async function openMyArtists(page: Page) {
  await page.getByRole('button', { name: '내 페이지' }).click()
  await page.getByRole('heading', { name: '내 아티스트' }).click()
}

test('bookmarks are limited to five artists, roll back without a network, and survive a reload', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address, 'rich')
  await openApp(page)
  await openMyArtists(page)
  // This user has five bookmarks from the start, so a sixth is refused.
  await bookmark(page, '강이든').click()
  await expect(page.getByText('최대 5명의 아티스트를 추가할 수 있습니다.')).toBeVisible()
  await expect(bookmark(page, '강이든')).toHaveAttribute('aria-pressed', 'false')

  // Frees one of the five places for the attempts below.
  await bookmark(page, '남도하').click()
  await expect(page.getByText('북마크가 해제되었습니다.')).toBeVisible()
  // The application ignores taps on rows that are moving.
  await expect(bookmark(page, '').nth(4)).toHaveAccessibleName('북마크: 남도하')
  // Only bookmark requests fail. The star has to return to its unpressed state.
  await page.route('**/artist_user_bookmark*', (route) => route.abort())
  await bookmark(page, '강이든').click()
  await expect(page.getByText('오류가 발생했습니다. 인터넷 연결을 확인해주세요.')).toBeVisible()
  // Messages that pile up would cover the bookmark buttons.
  await expect(page.getByText('북마크가 해제되었습니다.')).toBeHidden({ timeout: 3_000 })
  await expect(bookmark(page, '강이든')).toHaveAttribute('aria-pressed', 'false')
  await page.unroute('**/artist_user_bookmark*')
  // The same tap works once requests get through, so the failed one has not used up the free
  // place.
  await bookmark(page, '강이든').click()
  await expect(page.getByText('북마크에 추가되었습니다.')).toBeVisible()
  // The message covers the back button, but lets taps through.
  await page.getByRole('main').last().getByRole('button', { name: '뒤로' }).click()
  await expect(bookmark(page, '강이든')).toBeHidden()

  await page.reload()
  await openMyArtists(page)
  await expect(bookmark(page, '강이든')).toHaveAttribute('aria-pressed', 'true')
  await expect(bookmark(page, '남도하')).toHaveAttribute('aria-pressed', 'false')
})

test('quick taps remove the right artists, and the rows are sorted only afterwards', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address, 'rich')
  await openApp(page)
  await openMyArtists(page)
  const names = ['서하린', '한이솔', '백시우']
  // A trial click waits until the star can be clicked and has stopped moving, but does not click.
  // The places measured next are therefore final.
  await bookmark(page, '서하린').click({ trial: true })
  const places = await Promise.all(names.map((name) => bookmark(page, name).boundingBox()))
  for (const place of places) {
    // Taps where the star was at first, as a finger would. Had the rows moved after an earlier
    // tap, this would hit another artist.
    await page.mouse.click(place!.x + 22, place!.y + 22)
    await page.waitForTimeout(900)
  }
  for (const name of names) await expect(bookmark(page, name)).toHaveAttribute('aria-pressed', 'false')
  // Once the rows are sorted, an artist who is still bookmarked comes first.
  await expect(bookmark(page, '').first()).toHaveAccessibleName('북마크: 남도하')
})

test('an artist found by initials can be requested for a vote, and other users see the pending request', async ({
  page,
  browser,
  world,
  openApp,
}) => {
  // The parameter hides the outer `page`, because the helpers serve both users.
  const field = (page: Page) => page.getByPlaceholder('신청할 아티스트를 검색하세요')
  const request = (page: Page) => page.getByRole('button', { name: '신청', exact: true })
  const openRequests = async (page: Page, user: string) => {
    await signInBeforeStart(page, world.address, user)
    await openApp(page, { link: 'vote/detail/1' })
    await page.getByRole('button', { name: '아티스트 요청' }).click()
  }
  await openRequests(page, 'rich')
  // The first consonants of the three syllables of the artist's name.
  await field(page).fill('ㄴㄷㅎ')
  await request(page).click()
  await expect(page.getByText('신청이 완료되었습니다!')).toBeVisible()
  await expect(page.getByRole('listitem').filter({ hasText: '남도하' })).toContainText('대기중 1')

  await field(page).click()
  // The old result has to be gone, or its button could be pressed again below.
  await expect(request(page)).toBeHidden()
  await field(page).fill('Ideun')
  // Answers in place of the server, to get the message for a used-up quota without sending many
  // requests.
  await page.route('**/artist-request-add', (route) =>
    route.fulfill({
      status: 429,
      json: { success: false, error: { code: 'RATE_LIMITED', details: { reason: 'artist_request_ip_quota' } } },
    }),
  )
  await request(page).click()
  await expect(page.getByText('지금은 아티스트 추가 요청이 어려워요.')).toBeVisible()

  // A context of its own has separate storage, so the second user does not replace the first.
  const other = await (await browser.newContext()).newPage()
  await openRequests(other, 'rich2')
  await expect(other.getByRole('listitem').filter({ hasText: '남도하' })).toContainText('대기중 1')
})

test('following artists in a scrolled list does not move the rows below them', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page)
  await openMyArtists(page)
  await bookmark(page, '')
    .first()
    .evaluate((star) => star.closest('.overflow-y-auto')!.scrollBy(0, 730))
  // A row below the two that are tapped. It must stay at exactly the same place.
  const row = bookmark(page, '심오늘')
  const place = await row.boundingBox()
  // The topmost visible row, and one in the middle.
  for (const name of ['민서루', '서하린']) {
    await bookmark(page, name).click()
    // Waits until the tapped star has left the list, since the row could not have moved before
    // that.
    await expect(bookmark(page, name)).toHaveCount(0)
    expect(await row.boundingBox()).toEqual(place)
  }
})
