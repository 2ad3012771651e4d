import { expect, goOnline, stayedSignedIn, test, type Page } from './journey'

const tab = (page: Page, name: string) => page.getByRole('navigation').getByRole('button', { name, exact: true })
const home = (page: Page) => page.getByRole('heading', { name: '현재 진행중인 투표' })

test('the first start leads to the votes that run', async ({ page, openApp }) => {
  await openApp(page, { device: 'android' })
  await expect(home(page)).toBeVisible()
  await expect(tab(page, '홈')).toHaveAttribute('aria-current', 'page')
})

test('a configuration needs to name no service that everybody reaches at the same place', async ({
  page,
  openApp,
  world,
}) => {
  const needed = `
    supabase.url supabase.anon_key supabase.storage.url supabase.storage.anon_key
    sentry.app_dsn sentry.enable sentry.sample_rates.trace app.app_link_prefix app.inapp_appname_prefix
    api_keys.branch api_keys.deepl api_keys.youtube auth.apple.redirect_uri auth.apple.client_id
    auth.google.server_client_id auth.kakao.javascript_key auth.kakao.native_app_key
    storage.cdn_url storage.aws.access_key_id storage.aws.secret_access_key storage.aws.region storage.aws.s3_bucket
    theme.colors.primary theme.colors.secondary theme.colors.point theme.colors.sub theme.colors.point_900`
  const leaveOthersOut = (value: unknown, path = ''): unknown =>
    value instanceof Object
      ? Object.fromEntries(Object.entries(value).map(([key, part]) => [key, leaveOthersOut(part, `${path}.${key}`)]))
      : needed.split(/\s+/).includes(path.slice(1))
        ? value
        : undefined
  await page.route(`${world.address}/app/`, async (route) => {
    const response = await route.fetch()
    const body = (await response.text()).replace(
      /(id="configuration">)(.*?)(<\/script>)/s,
      (_, before: string, json: string, after: string) =>
        before + JSON.stringify(leaveOthersOut(JSON.parse(json))) + after,
    )
    await route.fulfill({ response, body })
  })
  const json = { items: [{ snippet: { title: '첫눈 무대', channelTitle: 'Quorvi TV' }, statistics: {} }] }
  await page.route('https://www.googleapis.com/youtube/v3/videos?*', (route) => route.fulfill({ json }))
  const picture = page.waitForRequest('https://i.ytimg.com/vi/quorvi-04/mqdefault.jpg')
  await openApp(page, { link: 'post/post-8' })
  await expect(page.getByText('첫눈 무대', { exact: true })).toBeVisible()
  await picture
})

test('a person moves between tabs and portals', async ({ page, openApp }) => {
  await openApp(page, { link: 'community/board_list' })
  await expect(page.getByPlaceholder('아티스트 게시판 검색')).toBeVisible()

  await tab(page, '마이').click()
  await expect(page.getByText('로그인이 필요합니다')).toBeVisible()
  await page.getByRole('button', { name: '취소' }).click()
  await expect(tab(page, '게시판')).toHaveAttribute('aria-current', 'page')

  await page.getByRole('button', { name: 'Quorvi' }).click()
  await tab(page, '투표').click()
  await expect(page.getByRole('button', { name: 'PIC CHART' })).toBeVisible()
})

/** Notes frame by frame which page is seen, and how far below the top of the screen it begins. */
const noteFrames = (page: Page) =>
  page.addInitScript(() => {
    const seen = new Set<string>()
    Object.assign(window, { seen })
    const look = () => {
      const places = document.querySelectorAll<HTMLElement>('[data-page], main:not(:has([data-page]))')
      const place = [...places].findLast((one) => one.checkVisibility())
      if (place) seen.add(`${place.dataset.page ?? 'over the pages'} ${Math.round(place.getBoundingClientRect().top)}`)
      requestAnimationFrame(look)
    }
    look()
  })

const framesOf = (page: Page) => page.evaluate(() => [...(window as unknown as { seen: Set<string> }).seen])

for (const [way, link, screen, words] of [
  ['link', '', 'HomePage 56', '12월 첫눈 같은 목소리'],
  ['link', 'vote/detail/1', 'VoteDetailPage 54', '12월 첫눈 같은 목소리'],
  ['link', 'community/board_detail/1', 'BoardHomePage 110', '첫눈 무대 마지막 소절 들으신 분'],
  ['link', 'post/post-1', 'over the pages 0', '첫눈 무대 마지막 소절 들으신 분'],
  ['push', 'vote/detail/1', 'VoteDetailPage 54', '12월 첫눈 같은 목소리'],
] as const) {
  test(`a start by the ${way} "${link}" shows ${screen} from the first frame on`, async ({ page, openApp }) => {
    await noteFrames(page)
    if (way === 'push') await page.addInitScript((goal) => (localStorage.push = goal), link)
    await openApp(page, way === 'link' ? { link } : {})
    await page.getByText(words).filter({ visible: true }).first().waitFor()
    expect(await framesOf(page)).toEqual([screen])
  })
}

test('the skeleton of a page has the bars of that page', async ({ page, openApp }) => {
  await noteFrames(page)
  let release = () => {}
  const isReleased = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/VoteDetailPage-*.js', async (route) => {
    await isReleased
    await route.continue()
  })
  await openApp(page)
  await page.getByText('12월 첫눈 같은 목소리').click()
  await page.locator('[data-page=VoteDetailPage] [aria-busy]').waitFor()
  release()
  await page.getByPlaceholder('아티스트나 그룹을 검색하세요').waitFor()
  expect(await framesOf(page)).toEqual(['HomePage 56', 'VoteDetailPage 54'])
})

test('another portal comes with its bars, in place of the page that was there', async ({ page, openApp }) => {
  await noteFrames(page)
  await openApp(page)
  await page.evaluate(() => (location.hash = 'community/home'))
  await expect(tab(page, '게시판')).toBeVisible()
  expect(await framesOf(page)).toEqual(['HomePage 56', 'CommunityHomePage 110'])
  await page.goBack()
  await expect(home(page)).toBeVisible()
  expect(await framesOf(page)).toHaveLength(2)
})

test('another language is spoken at once, at the same place, and after the next start', async ({ page, openApp }) => {
  await openApp(page)
  await tab(page, '상점').click()
  await page.getByRole('button', { name: '내 페이지' }).click()
  await page.getByRole('button', { name: '한국어' }).click()
  await page.getByRole('button', { name: 'English' }).click()
  await expect(page.getByRole('heading', { name: 'Star Candy Pouch' })).toBeVisible()
  await page.reload()
  await expect(tab(page, 'Home')).toHaveAttribute('aria-current', 'page')
})

test('a start without network is tried again', async ({ page, openApp }) => {
  await openApp(page, { device: 'android', isOffline: true })
  await expect(page.getByRole('heading', { name: '네트워크 오류' })).toBeVisible()
  await page.getByRole('button', { name: '재시도' }).click()
  await expect(page.getByRole('heading', { name: '네트워크 오류' })).toBeVisible()
  await goOnline(page)
  await page.getByRole('button', { name: '재시도' }).click()
  await expect(home(page)).toBeVisible()
})

test('a start with a server that never answers is tried again, and then waits for nothing old', async ({
  page,
  openApp,
}) => {
  let isSilent = true
  await page.route(/\/health$|\/(auth|rest|functions)\/v1\//, async (route) => {
    if (!isSilent) await route.continue()
  })
  await openApp(page, { device: 'android' })
  await expect(page.getByRole('heading', { name: '네트워크 오류' })).toBeVisible()
  isSilent = false
  await page.getByRole('button', { name: '재시도' }).click()
  await expect(page.getByRole('region', { name: '현재 진행중인 투표' }).getByRole('listitem').first()).toBeVisible()
})

test('a start that fails is tried again', async ({ page, openApp }) => {
  await page.route('**/rest/v1/version*', (route) => route.abort())
  await openApp(page, { device: 'android' })
  await expect(page.getByRole('heading', { name: '오류가 발생했습니다.' })).toBeVisible()
  await page.unroute('**/rest/v1/version*')
  await page.getByRole('button', { name: '재시도' }).click()
  await expect(home(page)).toBeVisible()
})

test('a start that does not get as far as its texts is tried again', async ({ page, openApp }) => {
  await page.route('**/ko-*.js', (route) => route.abort())
  await openApp(page)
  await page.getByRole('button', { name: '재시도' }).waitFor()
  await page.unroute('**/ko-*.js')
  await page.getByRole('button', { name: '재시도' }).click()
  await expect(home(page)).toBeVisible()
})

test('what breaks outside of the pages leaves a way on', async ({ page, openApp }) => {
  await page.addInitScript(() => localStorage.setItem('androidDevice', '{"isPhysicalDevice":false}'))
  await page.route('**/BanScreen*', (route) => route.abort())
  await openApp(page, { device: 'android' })
  await page.getByRole('button', { name: '재시도' }).waitFor()
  await page.unroute('**/BanScreen*')
  await page.getByRole('button', { name: '재시도' }).click()
  await expect(page.getByRole('heading', { name: '기기 이용이 일시 정지되었습니다' })).toBeVisible()
})

test('a dialog that cannot be fetched says so, and the next tap opens it', async ({ page, openApp }) => {
  await page.route('**/SimpleDialog*', (route) => route.abort())
  await openApp(page)
  await page.getByRole('button', { name: '내 페이지' }).click()
  const history = page.getByRole('button', { name: '나의 투표 이력' })
  await history.click()
  await expect(page.getByRole('alert')).toContainText('인터넷 연결을 확인해주세요.')
  await page.unroute('**/SimpleDialog*')
  await history.click()
  await expect(page.getByRole('dialog')).toContainText('로그인이 필요합니다')
})

test('what a page offers in its bar can be fetched again', async ({ page, openApp }) => {
  await page.route('**/CommunityActions*', (route) => route.abort())
  await openApp(page, { link: 'community/board_detail/1' })
  const retry = page.getByRole('button', { name: '재시도' })
  await retry.waitFor()
  await page.unroute('**/CommunityActions*')
  await retry.click()
  await expect(page.getByRole('button', { name: '게시글 작성' })).toBeVisible()
})

test('a version that is too old leads to the store and nowhere else', async ({ page, openApp }) => {
  const android = { version: '9.1.0', force_version: '9.0.0', url: 'javascript:alert(1)' }
  const others = { ios: {}, macos: {}, windows: {}, linux: {} }
  await page.route('**/rest/v1/version*', (route) => route.fulfill({ json: { id: 1, android, ...others } }))
  await openApp(page, { device: 'android' })
  await expect(page.getByText('새 버전 (9.0.0)으로 업데이트해야 합니다.')).toBeVisible()
  await page.getByRole('button', { name: '업데이트' }).click()
  await expect(page.getByText('앱 스토어를 열 수 없습니다.')).toBeVisible()
})

test('every "back" takes one step, from what lies on top', async ({ page, openApp }) => {
  await page.clock.install()
  await openApp(page)
  await page.getByText('12월 첫눈 같은 목소리').click()
  await expect(page.getByRole('heading', { name: '투표', exact: true })).toBeVisible()
  await page.getByRole('button', { name: '뒤로' }).click()
  await expect(home(page)).toBeVisible()

  await page.getByRole('button', { name: '내 페이지' }).click()
  await page.getByRole('button', { name: '자주 묻는 질문' }).click()
  await page.getByRole('button', { name: '뒤로' }).click()
  await page.getByRole('button', { name: '한국어' }).click()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('button', { name: 'English' })).toBeHidden()
  await expect(page.getByRole('heading', { name: '내 페이지' })).toBeVisible()
  await page.goBack()
  await expect(home(page)).toBeVisible()
})

test('a double tap on the arrow goes back one page, and the tap after it the next', async ({
  page,
  world,
  openApp,
}) => {
  await stayedSignedIn(page, world.address)
  await openApp(page, { link: 'community/home' })
  const toBoard = page.getByRole('button', { name: '게시판으로 이동' })
  const post = page.getByRole('button', { name: '첫눈 무대 마지막 소절 들으신 분' })
  const arrow = page.getByRole('main').getByRole('button', { name: '뒤로' })
  await toBoard.click()
  await expect(toBoard).toBeHidden()
  await post.click()
  await expect(post).toBeHidden()
  await arrow.dblclick()
  await expect(post).toBeVisible()
  await expect(toBoard).toBeHidden()
  await expect(async () => {
    await arrow.click({ timeout: 1_000 })
    await expect(toBoard).toBeVisible({ timeout: 100 })
  }).toPass()
})

test('a link in the address of the running application leads there and back', async ({ page, openApp }) => {
  await openApp(page)
  await page.getByRole('button', { name: '내 페이지' }).click()
  await page.evaluate(() => (location.hash = '/vote/list'))
  await expect(page.getByRole('button', { name: 'PIC CHART' })).toBeVisible()
  await page.goBack()
  await expect(home(page)).toBeVisible()
})

test('what a link opens over the votes leaves them as they are, and another portal leads back to them', async ({
  page,
  openApp,
}) => {
  const follow = (link: string) => page.evaluate((next) => (location.hash = next), link)
  await openApp(page, { link: 'post/post-1' })
  await expect(page.getByText('첫눈 무대 마지막 소절 들으신 분')).toBeVisible()
  await follow('vote/detail/3')
  await expect(page.getByPlaceholder('아티스트나 그룹을 검색하세요')).toBeVisible()
  await page.goBack()
  await expect(tab(page, '미디어')).toBeVisible()

  await follow('community/home')
  await expect(tab(page, '게시판')).toBeVisible()
  await page.getByRole('main').getByRole('button', { name: '뒤로' }).click()
  await expect(tab(page, '미디어')).toBeVisible()
})

test('a swipe to the right steps back, and never out of the application', async ({ page, openApp }) => {
  const finger = await page.context().newCDPSession(page)
  const swipe = async () => {
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
      finger.send('Input.dispatchTouchEvent', { type, touchPoints })
    await touch('touchStart', { x: 50, y: 300 })
    for (const x of [60, 100, 150, 200, 260]) await touch('touchMove', { x, y: 300 })
    await touch('touchEnd')
  }
  await openApp(page)
  await page.getByText('12월 첫눈 같은 목소리').click()
  await expect(page.getByPlaceholder('아티스트나 그룹을 검색하세요')).toBeVisible()
  await swipe()
  await expect(home(page)).toBeVisible()
  await swipe()
  await tab(page, '상점').click()
  await expect(page.getByRole('heading', { name: '별사탕 파우치' })).toBeVisible()
})
