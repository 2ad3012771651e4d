/*
 * Drives the app in a browser through signing in and out, bans and changes of user. The helpers
 * depend on the screen they start from: `openLoginPage` needs the navigation and a signed-out
 * user, `signInAs` the login page, and `signOut` the open drawer. After a sign-in the drawer is
 * open again, and Escape leads back to the page below. The amount of candy in the store tells
 * whose data the app shows. Several tests hold back or abort requests to reach moments that
 * normally pass too quickly.
 */
import type { Request, Route } from '@playwright/test'

import { expect, test, type Page } from './journey'

/**
 * Without `exact`, `로그인` would also find `로그인해 주세요`, which contains it.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** The star candy of two test users, as the store shows it. */
const candyOf = { 하루한곡: '128,450', 첫줄예매: '9,999,999' }
/**
 * The label and the amount follow each other without a space in the text of the row. Including the
 * label keeps the same number elsewhere from matching.
 */
const candy = (page: Page, user: keyof typeof candyOf) =>
  page.getByRole('listitem').filter({ hasText: `스타캔디${candyOf[user]}` })

/** Starts on the login page. */
async function signInAs(page: Page, user: string) {
  await button(page, '로그인').click()
  await button(page, 'Login with Google').click()
  await page.getByRole('button', { name: user }).click()
}

/**
 * The drawer offers the login only while nobody is signed in.
 */
async function openLoginPage(page: Page) {
  await button(page, '내 페이지').click()
  await button(page, '로그인해 주세요').click()
}

/** The store shows the user's candy. */
async function openStore(page: Page) {
  await button(page, '상점').click()
  await expect(page.getByRole('tab', { name: '별사탕 구매' })).toBeVisible()
}

/** Starts in the open drawer. */
async function signOut(page: Page, user: string) {
  // The user's name in the drawer leads to the profile, which has the button for signing out.
  await button(page, user).click()
  await button(page, '로그아웃').click()
  // Callers go on with the page below, so this waits until the drawer and the profile are gone.
  await expect(page.getByRole('heading', { name: /^내 (페이지|프로필)$/ })).toBeHidden()
}

test('signing in returns to the page that required it, and the session survives a reload', async ({
  page,
  openApp,
}) => {
  await openApp(page, { link: 'community/board_list' })
  await button(page, '마이').click()
  // Confirms the question whether to log in, which leads to the login page.
  await button(page, '확인').click()
  // A double tap opens only one sheet.
  await button(page, '로그인').evaluate((signIn: HTMLElement) => [signIn.click(), signIn.click()])
  await expect(button(page, 'Login with Google')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(button(page, 'Login with Google')).toBeHidden()

  // Two attempts that must not sign the user in: a cancelled one, and an answer that belongs to
  // another request. The login page has to remain usable after both.
  await signInAs(page, 'Cancel')
  await signInAs(page, 'Answer to another request')
  await expect(page.getByText('로그인을 확인하지 못했습니다. 다시 시도해주세요.')).toBeVisible()
  await button(page, '확인').click()
  await signInAs(page, '하루한곡')

  // The search field of the board list, where the test began.
  await expect(page.getByRole('textbox', { name: '아티스트 게시판 검색' })).toBeVisible()
  await expect(button(page, '로그인')).toBeHidden()
  // The amount of candy belongs to one user, so seeing it after the reload proves that the session
  // was restored.
  await page.reload()
  await openStore(page)
  await expect(candy(page, '하루한곡')).toBeVisible()
})

test('a new user must accept the terms and the privacy policy, but only at the first sign-in', async ({
  page,
  openApp,
}) => {
  await openApp(page)
  await openLoginPage(page)
  const tokenRequests: Route[] = []
  // Catches the token request without answering it, which keeps the sign-in in progress until
  // `continue` is called below.
  await page.route('**/auth/v1/token**', (route) => void tokenRequests.push(route))
  await signInAs(page, '새로온별')
  // Leaving the page before the request is caught would test another moment, and there would be
  // nothing to continue.
  await expect.poll(() => tokenRequests.length).toBe(1)
  // Leaving the page while the sign-in is in progress does not skip the agreements.
  await button(page, '뒤로').last().click()
  await expect(button(page, '로그인')).toBeHidden()
  await tokenRequests[0]?.continue()
  await page.unroute('**/auth/v1/token**')
  await expect(page.getByRole('heading', { name: '이용약관 동의' })).toBeVisible()
  // Nor does a restart.
  await page.reload()
  await expect(page.getByRole('heading', { name: '이용약관 동의' })).toBeVisible()
  await button(page, '동의').click()
  // Both pages have a button of the same name. Waiting for the second heading keeps the next tap
  // from hitting the first page.
  await expect(page.getByRole('heading', { name: '개인정보 수집 및 이용 동의' })).toBeVisible()
  await button(page, '동의').click()
  await expect(page.getByText('약관 동의가 완료되었습니다.')).toBeVisible()
  await button(page, '확인').click()

  await button(page, '내 페이지').click()
  await signOut(page, '새로온별')
  await openLoginPage(page)
  await signInAs(page, '새로온별')
  // The name appears with no agreement to accept on the way.
  await expect(button(page, '새로온별')).toBeVisible()
})

test('a sign-in callback without a result shows an error, and the user can sign in again', async ({
  page,
  openApp,
}) => {
  // The address of the callback without any parameters.
  await openApp(page, { link: 'auth/callback' })
  await expect(page.getByText('로그인을 확인하지 못했습니다. 다시 시도해주세요.')).toBeVisible()
  await button(page, '확인').click()
  await signInAs(page, '하루한곡')
  await expect(button(page, '로그인')).toBeHidden()
  await expect(button(page, '내 페이지')).toBeVisible()
})

test('a withdrawn user gets a message at sign-in and does not stay signed in', async ({ page, openApp }) => {
  await openApp(page)
  await openLoginPage(page)
  await signInAs(page, '지난겨울')
  await expect(page.getByText('탈퇴한 회원입니다.')).toBeVisible()
  // Each Escape goes back one step, past the message and the login page, to the drawer.
  await page.keyboard.press('Escape')
  await page.keyboard.press('Escape')
  await expect(button(page, '로그인해 주세요')).toBeVisible()
})

// The cases differ only in the entries that the app finds in localStorage, and must lead to the
// same screen.
for (const [device, stored] of Object.entries({
  'a device that is banned again': { 'secure.device_fingerprint_v2_uuid': 'banned-again-device' },
  'an emulator': { androidDevice: '{"isPhysicalDevice":false}' },
})) {
  test(`${device} shows only the ban screen`, async ({ page, openApp }) => {
    // Init scripts run before those of the page, so the entries are there when the app starts.
    await page.addInitScript((entries) => Object.assign(localStorage, entries), stored)
    await openApp(page, { device: 'android' })
    await expect(page.getByRole('heading', { name: '기기 이용이 일시 정지되었습니다' })).toBeVisible()
    await expect(page.getByText('"vm_detection_config"')).toBeVisible()
    await button(page, '복사하기').click()
    await expect(page.getByText('복사 되었습니다.')).toBeVisible()
    await button(page, '확인').click()
    await expect(page.getByRole('navigation')).toBeHidden()
    await page.getByRole('combobox').selectOption('English')
    await expect(page.getByRole('heading', { name: 'Device Suspended' })).toBeVisible()
  })
}

test('the candy of the previous user never appears while another user signs in', async ({ page, openApp }) => {
  await openApp(page)
  // The store stays open beneath the drawer and the login page, and Escape returns to it.
  await openStore(page)
  await openLoginPage(page)
  await signInAs(page, '하루한곡')
  await expect(button(page, '하루한곡')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(candy(page, '하루한곡')).toBeVisible()
  await button(page, '내 페이지').click()
  await signOut(page, '하루한곡')
  await openStore(page)
  // A check at the end would miss an amount that appears only for a moment. The observer looks
  // after each change of the content and leaves a mark on the body that stays.
  await page.evaluate((amount) => {
    const check = () => document.body.innerText.includes(amount) && document.body.setAttribute('data-leak', amount)
    // Attributes are not observed, so setting the mark does not trigger the check again.
    new MutationObserver(check).observe(document.body, { childList: true, subtree: true, characterData: true })
  }, candyOf.하루한곡)

  await openLoginPage(page)
  await signInAs(page, '첫줄예매')
  await expect(button(page, '첫줄예매')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(candy(page, '첫줄예매')).toBeVisible()
  await expect(page.locator('body')).not.toHaveAttribute('data-leak')
})

test('signing out aborts pending wallet requests, and the next user sees their own candy', async ({
  page,
  openApp,
}) => {
  const pending: Request[] = []
  let isSlow = true
  await page.route('**/rpc/get_wallet_summary', async (route) => {
    // A request kept here gets neither an answer nor an error from the test, so only the app can
    // end it.
    if (isSlow) pending.push(route.request())
    else await route.continue()
  })
  await openApp(page)
  await openStore(page)
  await openLoginPage(page)
  await signInAs(page, '하루한곡')
  // `every` is true for an empty list, so the check below needs at least one request.
  await expect.poll(() => pending.length).toBeGreaterThan(0)
  await signOut(page, '하루한곡')
  // `failure()` is null as long as a request is pending.
  await expect.poll(() => pending.every((request) => request.failure() !== null)).toBe(true)
  // From here on the requests reach the server, so the candy of the next user can load.
  isSlow = false

  await openStore(page)
  await openLoginPage(page)
  await signInAs(page, '첫줄예매')
  await expect(button(page, '첫줄예매')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(candy(page, '첫줄예매')).toBeVisible()
})

test('a tab follows when the user signs out or another user signs in in a second tab', async ({
  page,
  openApp,
  context,
}) => {
  await openApp(page)
  await openLoginPage(page)
  await signInAs(page, '하루한곡')
  await expect(button(page, '하루한곡')).toBeVisible()
  await page.keyboard.press('Escape')
  await openStore(page)
  await expect(candy(page, '하루한곡')).toBeVisible()
  // Pages of one context share localStorage, like two tabs of a browser.
  const other = await context.newPage()
  await other.goto(page.url())
  await button(other, '내 페이지').click()
  await signOut(other, '하루한곡')
  // Nothing is tapped in the first tab: it has to notice the change by itself.
  await expect(candy(page, '하루한곡')).toBeHidden()
  await openLoginPage(other)
  await signInAs(other, '첫줄예매')
  await expect(candy(page, '첫줄예매')).toBeVisible()
})

test('an auth server that never responds blocks neither the start nor signing out, and does not end the session', async ({
  page,
  openApp,
}) => {
  await openApp(page, { device: 'android' })
  await openLoginPage(page)
  await signInAs(page, '하루한곡')
  await expect(button(page, '하루한곡')).toBeVisible()
  // Makes the stored session look expired, so that the app has to renew it at the next start.
  await page.evaluate(() => {
    const session = JSON.parse(localStorage['secure.session'] as string) as object
    localStorage['secure.session'] = JSON.stringify({ ...session, expires_at: 0 })
  })
  // A handler that does nothing leaves the requests hanging, which is harder on the app than an
  // error.
  await page.route('**/auth/v1/**', () => {})
  await page.reload()
  await expect(page.getByRole('region', { name: '현재 진행중인 투표' }).getByRole('listitem').first()).toBeVisible()
  await button(page, '내 페이지').click()
  // Signing out works although the profile cannot be loaded.
  await button(page, '내 프로필').click()
  await button(page, '로그아웃').click()
  await button(page, '내 페이지').click()
  await expect(button(page, '로그인해 주세요')).toBeVisible()
})

test('signing out without a network ends the session on this phone', async ({ page, openApp }) => {
  await openApp(page)
  await openLoginPage(page)
  await signInAs(page, '하루한곡')
  await expect(button(page, '하루한곡')).toBeVisible()
  // Calls to the backend fail at once, including the one that would end the session on the server.
  await page.route(/\/(auth|rest|functions)\/v1\//, (route) => route.abort())
  await signOut(page, '하루한곡')
  await page.unroute(/\/(auth|rest|functions)\/v1\//)
  // A session that was still stored would come back now that the network works.
  await page.reload()
  await button(page, '내 페이지').click()
  await expect(button(page, '로그인해 주세요')).toBeVisible()
})
