/*
 * Tests the frame around the pages: starts by icon, link or push, failures and retries of the
 * start, tabs and portals, languages, and back navigation. Routes, scripts that run before the
 * app, and changes of `location.hash` bring about each situation, and they are set up before the
 * app opens if the start itself is under test. Tests about flicker also record the visible page in
 * each animation frame and compare the sequence, since an ordinary assertion would miss a page
 * that shows for a moment.
 */
import { expect, goOnline, holdRequests, signInBeforeStart, test, type Page } from './journey'

/**
 * Pages have buttons with the same names as tabs, so the search is limited to the navigation bar.
 */
const tab = (page: Page, name: string) => page.getByRole('navigation').getByRole('button', { name, exact: true })
const home = (page: Page) => page.getByRole('heading', { name: '현재 진행중인 투표' })

test('the first start on a phone opens the home with the running votes', async ({ page, openApp }) => {
  await openApp(page, { device: 'android' })
  await expect(home(page)).toBeVisible()
  await expect(tab(page, '홈')).toHaveAttribute('aria-current', 'page')
})

test('the app starts and shows YouTube videos without the optional configuration keys', async ({
  page,
  openApp,
  world,
}) => {
  const requiredKeys = `
    supabase.url supabase.anon_key supabase.storage.url supabase.storage.anon_key
    sentry.app_dsn sentry.enable sentry.sample_rates.trace app.app_link_prefix app.inapp_appname_prefix
    api_keys.branch api_keys.deepl api_keys.youtube auth.apple.redirect_uri auth.apple.client_id
    auth.google.server_client_id auth.kakao.javascript_key auth.kakao.native_app_key
    storage.cdn_url storage.aws.access_key_id storage.aws.secret_access_key storage.aws.region storage.aws.s3_bucket
    theme.colors.primary theme.colors.secondary theme.colors.point theme.colors.sub theme.colors.point_900`
  // Walks the nested configuration and builds the path of each value, such as ".sentry.app_dsn",
  // whose first dot is cut off before the lookup. A value that is not listed becomes undefined,
  // and `JSON.stringify` then drops its key. Objects are kept even if nothing is left in them.
  const omitOptional = (value: unknown, path = ''): unknown =>
    value instanceof Object
      ? Object.fromEntries(Object.entries(value).map(([key, part]) => [key, omitOptional(part, `${path}.${key}`)]))
      : requiredKeys.split(/\s+/).includes(path.slice(1))
        ? value
        : undefined
  // Fetches the real page and changes only the JSON in its configuration element; passing
  // `response` on keeps the status and headers. The `s` flag lets the pattern span lines, and the
  // lazy group stops at the first closing tag. A replacement function is used because `$` in a
  // replacement string would have a special meaning.
  await page.route(`${world.address}/app/`, async (route) => {
    const response = await route.fetch()
    const body = (await response.text()).replace(
      /(id="configuration">)(.*?)(<\/script>)/s,
      (_, before: string, json: string, after: string) =>
        before + JSON.stringify(omitOptional(JSON.parse(json))) + after,
    )
    await route.fulfill({ response, body })
  })
  // The empty statistics stand for a video without any counts, which must not keep its title from
  // showing.
  const json = { items: [{ snippet: { title: '첫눈 무대', channelTitle: 'Quorvi TV' }, statistics: {} }] }
  await page.route('https://www.googleapis.com/youtube/v3/videos?*', (route) => route.fulfill({ json }))
  // The wait has to begin before the app opens, or the request could be over before anyone
  // listens. It is awaited at the end.
  const thumbnail = page.waitForRequest('https://i.ytimg.com/vi/quorvi-04/mqdefault.jpg')
  await openApp(page, { link: 'post/post-8' })
  await expect(page.getByText('첫눈 무대', { exact: true })).toBeVisible()
  await thumbnail
})

test('the user can switch between tabs and portals, and a tab for members asks for a login', async ({
  page,
  openApp,
}) => {
  await openApp(page, { link: 'community/board_list' })
  await expect(page.getByPlaceholder('아티스트 게시판 검색')).toBeVisible()

  await tab(page, '마이').click()
  await expect(page.getByText('로그인이 필요합니다')).toBeVisible()
  await page.getByRole('button', { name: '취소' }).click()
  // Cancelling the login must leave the user on the tab from before, not on the one for members.
  await expect(tab(page, '게시판')).toHaveAttribute('aria-current', 'page')

  await page.getByRole('button', { name: 'Quorvi' }).click()
  await tab(page, '투표').click()
  await expect(page.getByRole('button', { name: 'PIC CHART' })).toBeVisible()
})

/** Records in each frame which page is visible and how many pixels below the top of the screen it starts. */
const recordFrames = (page: Page) =>
  page.addInitScript(() => {
    // A set keeps the order of first appearance and drops repeats. A page that stays for 100
    // frames gives one entry, while the same page at another height gives a second one.
    const frames = new Set<string>()
    // The set is put on `window` because the test reads it later in a separate `evaluate`, which
    // shares nothing else with this script.
    Object.assign(window, { frames })
    const record = () => {
      // Also matches a `main` without any page inside, which is recorded as "overlay". `findLast`
      // takes the last visible match in document order as the one on top.
      const pages = document.querySelectorAll<HTMLElement>('[data-page], main:not(:has([data-page]))')
      const top = [...pages].findLast((element) => element.checkVisibility())
      if (top) frames.add(`${top.dataset.page ?? 'overlay'} ${Math.round(top.getBoundingClientRect().top)}`)
      // Schedules itself for each following frame. Init scripts run again after a navigation, so a
      // reload would start with an empty set.
      requestAnimationFrame(record)
    }
    record()
  })

/** Returns the different frames in their order. */
const recordedFrames = (page: Page) => page.evaluate(() => [...(window as unknown as { frames: Set<string> }).frames])

// Each row gives the way of starting, the link, the one frame that may be recorded, and a text
// that shows the content has loaded.
for (const [source, link, screen, text] of [
  ['link', '', 'HomePage 56', '12월 첫눈 같은 목소리'],
  ['link', 'vote/detail/1', 'VoteDetailPage 54', '12월 첫눈 같은 목소리'],
  ['link', 'community/board_detail/1', 'BoardHomePage 110', '첫눈 무대 마지막 소절 들으신 분'],
  ['link', 'post/post-1', 'overlay 0', '첫눈 무대 마지막 소절 들으신 분'],
  ['push', 'vote/detail/1', 'VoteDetailPage 54', '12월 첫눈 같은 목소리'],
] as const) {
  test(`a start by the ${source} "${link}" never shows another page first`, async ({ page, openApp }) => {
    await recordFrames(page)
    // The function runs in the page and cannot see the test's variables, so the link is passed as
    // an argument. It must be stored before the app starts.
    if (source === 'push') await page.addInitScript((url) => (localStorage.push = url), link)
    await openApp(page, source === 'link' ? { link } : {})
    await page.getByText(text).filter({ visible: true }).first().waitFor()
    // The list must have exactly one entry: another page, or the same page at a different height,
    // would add a second one.
    expect(await recordedFrames(page)).toEqual([screen])
  })
}

test('the skeleton of a page is shown with the bars of that page', async ({ page, openApp }) => {
  await recordFrames(page)
  // Holding back the chunk of the page keeps its skeleton on the screen until `release` is called.
  const release = await holdRequests(page, '**/VoteDetailPage-*.js')
  await openApp(page)
  await page.getByText('12월 첫눈 같은 목소리').click()
  await page.locator('[data-page=VoteDetailPage] [aria-busy]').waitFor()
  release()
  await page.getByPlaceholder('아티스트나 그룹을 검색하세요').waitFor()
  // The skeleton and the finished page must share one entry. With the bars of the home, the
  // skeleton would start at another height and add a third.
  expect(await recordedFrames(page)).toEqual(['HomePage 56', 'VoteDetailPage 54'])
})

test('switching the portal replaces the page and its bars in the same frame', async ({ page, openApp }) => {
  await recordFrames(page)
  await openApp(page)
  await page.evaluate(() => (location.hash = 'community/home'))
  await expect(tab(page, '게시판')).toBeVisible()
  expect(await recordedFrames(page)).toEqual(['HomePage 56', 'CommunityHomePage 110'])
  await page.goBack()
  await expect(home(page)).toBeVisible()
  // Going back shows the home at a position already in the set, so the length stays 2 unless some
  // state in between was drawn.
  expect(await recordedFrames(page)).toHaveLength(2)
})

test('a new language applies immediately on the same page, and after a restart', async ({ page, openApp }) => {
  await openApp(page)
  await tab(page, '상점').click()
  await page.getByRole('button', { name: '내 페이지' }).click()
  await page.getByRole('button', { name: '한국어' }).click()
  await page.getByRole('button', { name: 'English' }).click()
  await expect(page.getByRole('heading', { name: 'Star Candy Pouch' })).toBeVisible()
  // The reload shows that the choice was stored and not just applied to the running app.
  await page.reload()
  await expect(tab(page, 'Home')).toHaveAttribute('aria-current', 'page')
})

test('a start without a network shows an error and can be retried', async ({ page, openApp }) => {
  await openApp(page, { device: 'android', isOffline: true })
  await expect(page.getByRole('heading', { name: '네트워크 오류' })).toBeVisible()
  // The first retry is made while still offline and must lead to the error again, with a button
  // that works a second time.
  await page.getByRole('button', { name: '재시도' }).click()
  await expect(page.getByRole('heading', { name: '네트워크 오류' })).toBeVisible()
  await goOnline(page)
  await page.getByRole('button', { name: '재시도' }).click()
  await expect(home(page)).toBeVisible()
})

test('a start with a server that never responds can be retried, and the retry does not wait for old requests', async ({
  page,
  openApp,
}) => {
  let isSilent = true
  // A request that is neither continued nor answered stays pending. Those caught while `isSilent`
  // was true are not released later, so the retry succeeds only if it sends new ones.
  await page.route(/\/health$|\/(auth|rest|functions)\/v1\//, async (route) => {
    if (!isSilent) await route.continue()
  })
  await openApp(page, { device: 'android' })
  await expect(page.getByRole('heading', { name: '네트워크 오류' })).toBeVisible()
  isSilent = false
  await page.getByRole('button', { name: '재시도' }).click()
  // Waits for an entry of the list and not just for the heading, to prove that data has arrived
  // after the retry.
  await expect(page.getByRole('region', { name: '현재 진행중인 투표' }).getByRole('listitem').first()).toBeVisible()
})

test('a start whose version check fails can be retried', async ({ page, openApp }) => {
  await page.route('**/rest/v1/version*', (route) => route.abort())
  await openApp(page, { device: 'android' })
  // The network works apart from this request, so the general error is expected here and not the
  // one about the network.
  await expect(page.getByRole('heading', { name: '오류가 발생했습니다.' })).toBeVisible()
  await page.unroute('**/rest/v1/version*')
  await page.getByRole('button', { name: '재시도' }).click()
  await expect(home(page)).toBeVisible()
})

test('a start can be retried if the chunk with the language fails to load', async ({ page, openApp }) => {
  // Aborting the request makes the dynamic import fail. The retry has to request the chunk again
  // instead of reusing the failed import.
  await page.route('**/ko-*.js', (route) => route.abort())
  await openApp(page)
  await page.getByRole('button', { name: '재시도' }).waitFor()
  await page.unroute('**/ko-*.js')
  await page.getByRole('button', { name: '재시도' }).click()
  await expect(home(page)).toBeVisible()
})

test('a browser that blocks storage shows what to do', async ({ page, world }) => {
  // The getter must be replaced before any code of the app runs, as the first access to the
  // storage is what fails. Browsers throw the same kind of error if storage is blocked.
  await page.addInitScript(() =>
    Object.defineProperty(window, 'localStorage', {
      get() {
        throw new DOMException('Access is denied for this document.', 'SecurityError')
      },
    }),
  )
  await page.goto(`${world.address}/app/`)
  await expect(page.getByRole('button', { name: 'Allow cookies and retry' })).toBeVisible()
})

test('the ban screen can be retried if its chunk fails to load', async ({ page, openApp }) => {
  // A device that says it is not physical is led to the ban screen, so this start needs the chunk
  // that is blocked below.
  await page.addInitScript(() => localStorage.setItem('androidDevice', '{"isPhysicalDevice":false}'))
  await page.route('**/BanScreen*', (route) => route.abort())
  await openApp(page, { device: 'android' })
  await page.getByRole('button', { name: '재시도' }).waitFor()
  await page.unroute('**/BanScreen*')
  await page.getByRole('button', { name: '재시도' }).click()
  await expect(page.getByRole('heading', { name: '기기 이용이 일시 정지되었습니다' })).toBeVisible()
})

test('a dialog whose chunk fails to load shows an error, and opens at the next tap', async ({ page, openApp }) => {
  await page.route('**/SimpleDialog*', (route) => route.abort())
  await openApp(page)
  await page.getByRole('button', { name: '내 페이지' }).click()
  const history = page.getByRole('button', { name: '나의 투표 이력' })
  await history.click()
  // The failed tap must give a visible message. Once the route is removed, tapping the same button
  // again has to load the chunk and open the dialog.
  await expect(page.getByRole('alert')).toContainText('인터넷 연결을 확인해주세요.')
  await page.unroute('**/SimpleDialog*')
  await history.click()
  await expect(page.getByRole('dialog')).toContainText('로그인이 필요합니다')
})

test('the buttons in the bar of a page can be retried if their chunk fails to load', async ({ page, openApp }) => {
  await page.route('**/CommunityActions*', (route) => route.abort())
  await openApp(page, { link: 'community/board_detail/1' })
  // The rest of the page does load, so this retry button stands in for the actions in the bar.
  const retry = page.getByRole('button', { name: '재시도' })
  await retry.waitFor()
  await page.unroute('**/CommunityActions*')
  await retry.click()
  await expect(page.getByRole('button', { name: '게시글 작성' })).toBeVisible()
})

test('an outdated version requires an update, and never opens an unsafe store URL', async ({ page, openApp }) => {
  // The installed app is older than 9.0.0, the forced version, and so the message names that one
  // and not 9.1.0. The URL has a scheme that would run code, and the button must answer with an
  // error instead of opening it.
  const android = { version: '9.1.0', force_version: '9.0.0', url: 'javascript:alert(1)' }
  const others = { ios: {}, macos: {}, windows: {}, linux: {} }
  await page.route('**/rest/v1/version*', (route) => route.fulfill({ json: { id: 1, android, ...others } }))
  await openApp(page, { device: 'android' })
  await expect(page.getByText('새 버전 (9.0.0)으로 업데이트해야 합니다.')).toBeVisible()
  await page.getByRole('button', { name: '업데이트' }).click()
  await expect(page.getByText('앱 스토어를 열 수 없습니다.')).toBeVisible()
})

test('every kind of back navigation closes only the top overlay or page', async ({ page, openApp }) => {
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
  // Two layers are open now, the menu and the list of languages. Escape may close only the list,
  // so the heading of the menu must still be visible, and the browser's back then closes the menu.
  await page.keyboard.press('Escape')
  await expect(page.getByRole('button', { name: 'English' })).toBeHidden()
  await expect(page.getByRole('heading', { name: '내 페이지' })).toBeVisible()
  await page.goBack()
  await expect(home(page)).toBeVisible()
})

test('a double tap on the back button goes back only one page, and a later tap one more', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'community/home' })
  const toBoard = page.getByRole('button', { name: '게시판으로 이동' })
  const post = page.getByRole('button', { name: '첫눈 무대 마지막 소절 들으신 분' })
  const arrow = page.getByRole('main').getByRole('button', { name: '뒤로' })
  // Builds a history of three pages: the community home, the board and the post. Waiting until
  // each old button is hidden makes sure that one page change is over before the next begins.
  await toBoard.click()
  await expect(toBoard).toBeHidden()
  await post.click()
  await expect(post).toBeHidden()
  // Two quick clicks must count as one step. The post in the list shows that the board is back,
  // and the hidden button shows that the home was not reached.
  await arrow.dblclick()
  await expect(post).toBeVisible()
  await expect(toBoard).toBeHidden()
  // A click that comes too soon after the double tap may still be ignored, so it is repeated until
  // one leads to the home. The short timeouts let a failed attempt end quickly.
  await expect(async () => {
    await arrow.click({ timeout: 1_000 })
    await expect(toBoard).toBeVisible({ timeout: 100 })
  }).toPass()
})

test('a deep link in the URL of the running app opens its page, and back navigation returns from it', async ({
  page,
  openApp,
}) => {
  await openApp(page)
  await page.getByRole('button', { name: '내 페이지' }).click()
  // Unlike the links in other tests, this one starts with a slash, and it arrives while the menu
  // is open.
  await page.evaluate(() => (location.hash = '/vote/list'))
  await expect(page.getByRole('button', { name: 'PIC CHART' })).toBeVisible()
  await page.goBack()
  await expect(home(page)).toBeVisible()
})

test('back navigation returns to the vote portal after links have opened a vote and the community', async ({
  page,
  openApp,
}) => {
  // Changing the hash leaves the app running, so the pages that were open before remain in its
  // history.
  const follow = (link: string) => page.evaluate((next) => (location.hash = next), link)
  await openApp(page, { link: 'post/post-1' })
  await expect(page.getByText('첫눈 무대 마지막 소절 들으신 분')).toBeVisible()
  await follow('vote/detail/3')
  await expect(page.getByPlaceholder('아티스트나 그룹을 검색하세요')).toBeVisible()
  await page.goBack()
  // This tab belongs to the vote portal, so it shows which portal the user has returned to, both
  // here and after the community was left.
  await expect(tab(page, '미디어')).toBeVisible()

  await follow('community/home')
  await expect(tab(page, '게시판')).toBeVisible()
  await page.getByRole('main').getByRole('button', { name: '뒤로' }).click()
  await expect(tab(page, '미디어')).toBeVisible()
})

test('a swipe to the right goes back one page, and does not leave the application', async ({ page, openApp }) => {
  // Sends raw touch events through the DevTools protocol, which is available in Chromium only, so
  // that the app receives a whole gesture and not a single tap.
  const cdp = await page.context().newCDPSession(page)
  const swipe = async () => {
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
      cdp.send('Input.dispatchTouchEvent', { type, touchPoints })
    // The finger moves from x = 50 to x = 260 at a constant height, so the gesture is purely
    // horizontal. The end event carries no points, because no finger is left on the screen.
    await touch('touchStart', { x: 50, y: 300 })
    for (const x of [60, 100, 150, 200, 260]) await touch('touchMove', { x, y: 300 })
    await touch('touchEnd')
  }
  await openApp(page)
  await page.getByText('12월 첫눈 같은 목소리').click()
  await expect(page.getByPlaceholder('아티스트나 그룹을 검색하세요')).toBeVisible()
  await swipe()
  await expect(home(page)).toBeVisible()
  // There is no page left to go back to at this point. That the tab still responds afterwards
  // shows that the swipe did not leave the app.
  await swipe()
  await tab(page, '상점').click()
  await expect(page.getByRole('heading', { name: '별사탕 파우치' })).toBeVisible()
})
