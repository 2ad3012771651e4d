import { expect, stayedSignedIn, test, type Page } from './journey'

const star = (page: Page, name: string) => page.getByRole('button', { name: `북마크: ${name}` })

async function openMyArtists(page: Page) {
  await page.getByRole('button', { name: '내 페이지' }).click()
  await page.getByRole('heading', { name: '내 아티스트' }).click()
}

test('a star answers at once, lasts, and is refused beyond five', async ({ page, world, openApp }) => {
  await stayedSignedIn(page, world.address, 'rich')
  await openApp(page)
  await openMyArtists(page)
  await star(page, '강이든').click()
  await expect(page.getByText('최대 5명의 아티스트를 추가할 수 있습니다.')).toBeVisible()
  await expect(star(page, '강이든')).toHaveAttribute('aria-pressed', 'false')

  await star(page, '남도하').click()
  await expect(page.getByText('북마크가 해제되었습니다.')).toBeVisible()
  await page.route('**/artist_user_bookmark*', (route) => route.abort())
  await star(page, '강이든').click()
  await expect(page.getByText('오류가 발생했습니다. 인터넷 연결을 확인해주세요.')).toBeVisible()
  // Banners that pile up would cover the stars.
  await expect(page.getByText('북마크가 해제되었습니다.')).toBeHidden({ timeout: 3_000 })
  await expect(star(page, '강이든')).toHaveAttribute('aria-pressed', 'false')
  await page.unroute('**/artist_user_bookmark*')
  await star(page, '강이든').click()
  await expect(page.getByText('북마크에 추가되었습니다.')).toBeVisible()
  // Which lies over the way back, and leaves it open.
  await page.getByRole('main').last().getByRole('button', { name: '뒤로' }).click()
  await expect(star(page, '강이든')).toBeHidden()

  await page.reload()
  await openMyArtists(page)
  await expect(star(page, '강이든')).toHaveAttribute('aria-pressed', 'true')
  await expect(star(page, '남도하')).toHaveAttribute('aria-pressed', 'false')
})

test('a followed artist moves to the top, and the rows below stay under the finger', async ({
  page,
  world,
  openApp,
}) => {
  await stayedSignedIn(page, world.address, 'olivia')
  await openApp(page)
  await openMyArtists(page)
  const next = star(page, '남도하')
  await next.click({ trial: true })
  const { x, y } = (await next.boundingBox())!
  await star(page, '강이든').click()
  await expect(page.getByRole('heading', { name: '북마크' })).toBeVisible()
  await page.mouse.click(x + 22, y + 22)
  await expect(next).toHaveAttribute('aria-pressed', 'true')
})

test('an artist is found by initials, asked for once and waits for everybody to see', async ({
  page,
  browser,
  world,
  openApp,
}) => {
  const field = (page: Page) => page.getByPlaceholder('신청할 아티스트를 검색하세요')
  const request = (page: Page) => page.getByRole('button', { name: '신청', exact: true })
  const openRequests = async (page: Page, person: string) => {
    await stayedSignedIn(page, world.address, person)
    await openApp(page, { link: 'vote/detail/1' })
    await page.getByRole('button', { name: '아티스트 요청' }).click()
  }
  await openRequests(page, 'rich')
  await field(page).fill('ㄴㄷㅎ')
  await request(page).click()
  await expect(page.getByText('신청이 완료되었습니다!')).toBeVisible()
  await expect(page.getByRole('listitem').filter({ hasText: '남도하' })).toContainText('대기중 1')

  await field(page).click()
  await expect(request(page)).toBeHidden()
  await field(page).fill('Ideun')
  await page.route('**/artist-request-add', (route) =>
    route.fulfill({
      status: 429,
      json: { success: false, error: { code: 'RATE_LIMITED', details: { reason: 'artist_request_ip_quota' } } },
    }),
  )
  await request(page).click()
  await expect(page.getByText('지금은 아티스트 추가 요청이 어려워요.')).toBeVisible()

  const other = await (await browser.newContext()).newPage()
  await openRequests(other, 'rich2')
  await expect(other.getByRole('listitem').filter({ hasText: '남도하' })).toContainText('대기중 1')
})
