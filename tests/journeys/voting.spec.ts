/*
 * Casts votes through the voting dialog and checks what they cost, also if the server refuses, the
 * network fails, the app restarts or the session changes. A tap on `candidate` opens the dialog,
 * `balance` shows that the account's candy has loaded, and `castVote` fills in the amount and
 * sends it. The outcome appears in a separate dialog or message, which has to be gone before the
 * next vote. The default account starts with 131,755 candies, from which its expected balances are
 * derived.
 */
import {
  apiCredentials,
  expect,
  holdRequests,
  requestSession,
  signInBeforeStart,
  storeSession,
  test,
  type Page,
} from './journey'

const duet = '새해 첫 듀엣, 먼저 부를 사람은?'
const votingCall = '**/functions/v1/voting-v2'
/**
 * The name matches as a substring: the colon admits the dialog of any candidate, but excludes the
 * result dialog, '투표 완료'.
 */
const dialog = (page: Page) => page.getByRole('dialog', { name: '투표:' })
const amount = (page: Page) => dialog(page).getByRole('textbox', { name: '투표 수' })
const balance = (page: Page) => dialog(page).getByRole('status')
const candidate = (page: Page, name: string) =>
  page.locator('[data-page=VoteDetailPage]').getByRole('listitem').filter({ hasText: name }).getByRole('button')

/**
 * Needs an open voting dialog. It does not wait for the outcome, so the caller can check a result,
 * a refusal or a lost response.
 */
async function castVote(page: Page, candy: string): Promise<void> {
  await amount(page).fill(candy)
  await dialog(page).getByRole('button', { name: '투표', exact: true }).click()
}

test('a signed-out user signs in and votes, and the ranking, the home and the balance show it', async ({
  page,
  openApp,
}) => {
  await openApp(page)
  await page.getByText(duet).first().click()
  await candidate(page, '도윤재').click()
  await page.getByRole('button', { name: '확인' }).click()
  await page.getByRole('button', { name: '로그인', exact: true }).click()
  await page.getByRole('button', { name: 'Login with Google' }).click()
  await page.getByRole('button', { name: '하루한곡' }).click()

  await candidate(page, '도윤재').click()
  await expect(balance(page)).toHaveText('131,755')
  await castVote(page, '1000')
  const done = page.getByRole('dialog', { name: '투표 완료' })
  await expect(done.getByLabel('+1,000')).toHaveText('+1,000')
  await expect(done).toContainText('하루한곡')
  // The ranking is frozen behind the celebration, so that the user sees it change afterwards.
  const ranking = page.locator('[data-page=VoteDetailPage] ol li')
  await expect(ranking.filter({ hasText: '50.00%' })).toHaveCount(2)
  const image = page.waitForEvent('download')
  await done.getByRole('button', { name: '저장' }).click()
  expect((await image).suggestedFilename()).toMatch(/\.png$/)
  await page.getByRole('button', { name: '확인' }).click()
  await page.keyboard.press('Escape')
  await expect(candidate(page, '도윤재')).toContainText('50.90%')

  // The home shows the vote from the cache, without a refetch.
  await page.route('**/rest/v1/vote?*', () => {})
  await page.goBack()
  await expect(page.getByRole('listitem').filter({ hasText: duet })).toContainText('도윤재50.9%')
  await page.unroute('**/rest/v1/vote?*')
  await page.reload()
  await page.getByText(duet).first().click()
  await expect(candidate(page, '도윤재')).toContainText('50.90%')
  await candidate(page, '도윤재').click()
  await expect(balance(page)).toHaveText('130,755')
})

test('a rejected vote shows the reason and costs no candy', async ({ page, world, openApp }) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'vote/detail/1' })
  // Each entry has the status, the body and the message expected for them. The last one is marked
  // as retryable by the server, but still ends in a general error here.
  const rejections = [
    [403, { reason: 'ended' }, '투표 마감됨'],
    [403, { reason: 'not_started' }, '예정된 투표입니다.'],
    [409, { reason: 'WALLET_INSUFFICIENT_BALANCE' }, '별사탕이 부족합니다.'],
    [409, { domain_code: 'TX_CONFLICT_RETRYABLE', retryable: true }, '오류가 발생했습니다.'],
  ] as const
  for (const [status, json, message] of rejections) {
    await page.route(votingCall, (route) => route.fulfill({ status, json }))
    await candidate(page, '서하린').click()
    // From the second pass on, this also proves that the previous refusal cost nothing.
    await expect(balance(page)).toHaveText('131,755')
    await castVote(page, '1000')
    await expect(page.getByText(message)).toBeVisible()
    await page.getByRole('button', { name: '확인' }).click()
    await page.unroute(votingCall)
  }
  await expect(candidate(page, '서하린')).toContainText('31.42%')

  // The session has ended: the server rejects both the access token and the refresh.
  await page.route(votingCall, (route) => route.fulfill({ status: 401, json: {} }))
  await page.route('**/auth/v1/token*', (route) => route.fulfill({ status: 400, json: { error_code: 'bad_token' } }))
  await candidate(page, '서하린').click()
  await castVote(page, '1000')
  await expect(page.getByText('다시 로그인해주세요.')).toBeVisible()
})

test('the voting dialog opens before the account has been checked, and closes if the user has withdrawn', async ({
  page,
  world,
  openApp,
}) => {
  const profile = '**/rest/v1/user_profiles?*'
  await signInBeforeStart(page, world.address)
  // The first profile has to arrive unchanged, so that the app knows the account before the later
  // request is held and altered.
  const isCached = page.waitForResponse(profile)
  await openApp(page, { link: 'vote/detail/1' })
  await isCached
  const release = await holdRequests(page, profile, async (route) => {
    const response = await route.fetch()
    const [user] = (await response.json()) as object[]
    // The date marks the account as deleted. It reaches the app only after `release`, when the
    // dialog is already open.
    await route.fulfill({ response, json: [{ ...user, deleted_at: '2026-12-01T00:00:00Z' }] })
  })
  await candidate(page, '서하린').click()
  await expect(balance(page)).toHaveText('131,755')
  release()
  await expect(page.getByText('탈퇴한 회원입니다.')).toBeVisible()
  await expect(dialog(page)).toBeHidden()
})

test('the voting dialog accepts at most the balance, and offers a retry if that does not load', async ({
  page,
  world,
  openApp,
}) => {
  let isAvailable = false
  // Reads `isAvailable` at each request, so the balance fails to load until the flag is set.
  await page.route('**/rpc/get_wallet_summary', (route) => (isAvailable ? route.fallback() : route.abort()))
  await signInBeforeStart(page, world.address, 'poor')
  await openApp(page, { link: 'vote/detail/1' })
  await candidate(page, '서하린').click()
  // The whole balance is chosen before it is known; once it has loaded, the field must hold 3
  // without another tap.
  await dialog(page).getByRole('button', { name: '전체 사용' }).click()
  await dialog(page).getByRole('button', { name: '재시도' }).click()
  // Only after the tap: otherwise an automatic refetch could succeed first and remove the retry. A tap sends two requests.
  isAvailable = true
  await expect(balance(page)).toHaveText('3')
  await expect(amount(page)).toHaveValue('3')
  await amount(page).fill('4')
  await expect(dialog(page).getByRole('alert')).toHaveText('별사탕이 부족합니다.')
  await dialog(page).getByRole('button', { name: '전체 사용' }).click()
  await expect(amount(page)).toHaveValue('3')
  await dialog(page).getByRole('button', { name: '투표', exact: true }).click()
  await expect(page.getByRole('dialog', { name: '투표 완료' }).getByLabel('+3')).toBeVisible()
})

test('an open voting dialog no longer offers candy that has expired at midnight', async ({ page, world, openApp }) => {
  // Replaces the timers of the page, which is why it comes before the app starts.
  await page.clock.install()
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'vote/detail/1' })
  await candidate(page, '서하린').click()
  await dialog(page).getByRole('button', { name: '전체 사용' }).click()
  await expect(amount(page)).toHaveValue('131,755')
  // The clock of the phone is enough, without a network.
  await page.route(/\/(rest|auth)\/v1\//, (route) => route.abort())
  await page.clock.fastForward(24 * 60 * 60 * 1000)
  // 45 less than before: the candy that expires at midnight also leaves the amount already
  // entered.
  await expect(amount(page)).toHaveValue('131,710')
})

test('after a restart during the celebration the user can vote with the same amount again', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page)
  // The second balance shows that the first vote cost 100 once. Its repetition must be taken as a
  // new vote, although amount and candidate are the same and the first result was never closed.
  for (const left of ['131,755', '131,655']) {
    await page.getByText(duet).first().click()
    await candidate(page, '도윤재').click()
    await expect(balance(page)).toHaveText(left)
    await castVote(page, '100')
    await page.getByRole('dialog', { name: '투표 완료' }).waitFor()
    await page.reload()
  }
})

for (const [when, isCounted] of [
  ['before', false],
  ['after', true],
] as const) {
  test(`if the network fails ${when} the server has counted a vote, its outcome is unknown and a retry is charged once`, async ({
    page,
    world,
    openApp,
  }) => {
    await signInBeforeStart(page, world.address)
    await openApp(page)
    await page.getByText(duet).first().click()
    await page.route(votingCall, async (route) => {
      // With `isCounted` the server charges the vote and only its answer is lost; otherwise the
      // request does not get there at all.
      if (isCounted) await route.fetch()
      await route.abort()
    })
    await candidate(page, '도윤재').click()
    await castVote(page, '131755')
    await expect(page.getByText('아직 알 수 없습니다.')).toBeVisible()
    await page.getByRole('button', { name: '확인' }).click()
    await candidate(page, '도윤재').click()
    // 0 if the server has charged the whole balance, and the full amount if the request was lost.
    await expect(balance(page)).toHaveText(isCounted ? '0' : '131,755')

    // The vote is still pending after a restart.
    await page.unroute(votingCall)
    await page.reload()
    await page.getByText(duet).first().click()
    await candidate(page, '도윤재').click()
    // The same candidate and amount as before. If the first attempt counted, the balance is 0, and
    // yet the dialog must accept this amount and report that it has been counted, not refuse it
    // for lack of candy.
    await castVote(page, '131755')
    const result = isCounted
      ? page.getByText(/^131,755표는 .* 이미 반영되었습니다/)
      : page.getByRole('dialog', { name: '투표 완료' })
    await expect(result).toBeVisible()
    await page.keyboard.press('Escape')
    await candidate(page, '도윤재').click()
    // Both cases end at 0: the vote is charged exactly once, by the first attempt or by the retry.
    await expect(balance(page)).toHaveText('0')
  })
}

test('the voting dialog opens on a phone whose clock is three hours fast, even if the profile does not load', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  // A session that lasts less than three hours looks expired on this clock.
  await page.clock.install({ time: Date.now() + 3 * 60 * 60 * 1000 })
  // The profile request hangs, so the dialog must not wait for it.
  await page.route('**/rest/v1/user_profiles?*', () => {})
  await openApp(page)
  await page.getByText(duet).first().click()
  await candidate(page, '도윤재').click()
  await expect(balance(page)).toHaveText('131,755')
})

test('the voting dialog closes when the user signs out, or another one signs in, in a second tab', async ({
  page,
  world,
  openApp,
  context,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'vote/detail/1' })
  await candidate(page, '서하린').click()
  await expect(balance(page)).toHaveText('131,755')
  const tab = await context.newPage()
  // This page shares `localStorage` with the app, and a change made here raises a `storage` event
  // in the other tab.
  await tab.goto(`${world.address}/health`)
  await tab.evaluate(storeSession, await requestSession(page, world.address, 'poor'))
  await expect(dialog(page)).toBeHidden()
  await candidate(page, '서하린').click()
  await expect(balance(page)).toHaveText('3')
  await tab.evaluate(() => localStorage.removeItem('secure.session'))
  await expect(dialog(page)).toBeHidden()
  await expect(page.getByText('로그인이 필요합니다')).toBeVisible()
})

test('the result of a vote is shown even if a push notification has closed the voting dialog', async ({
  page,
  world,
  openApp,
}) => {
  await page.addInitScript(() => {
    localStorage.push = ''
  })
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'vote/detail/1' })
  const ended = { status: 403, json: { reason: 'ended' } }
  const release = await holdRequests(page, votingCall, (route) => route.fulfill(ended))
  await candidate(page, '서하린').click()
  // The open dialog may cover this control. `dispatchEvent` skips the check that an element can be
  // reached, which `click` would wait for.
  await page.getByText('Push', { exact: true }).dispatchEvent('click')
  await page.getByLabel('action_url').fill('vote/list')
  await amount(page).fill('1000')
  await amount(page).press('Enter')
  await page.getByText('Send', { exact: true }).dispatchEvent('click')
  await page.getByText('두 시간 남았어요.').dispatchEvent('click')
  await expect(dialog(page)).toBeHidden()
  // The refusal arrives after the dialog that sent the vote has gone, so its message cannot depend
  // on that dialog.
  release()
  await expect(page.getByRole('dialog')).toContainText('투표 마감됨')
})

test("votes for the partner's award use bonus candy first, and have a daily limit", async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address, 'haneul')
  await openApp(page, { link: 'vote/detail/5' })
  await candidate(page, '권태오').click()
  await expect(dialog(page)).toContainText('5회 (최대 5회)')
  // On a small phone the rules do not fit, but begin below the button that expands them.
  await page.setViewportSize({ width: 360, height: 640 })
  await dialog(page).getByText('투표 제한').click()
  await expect(dialog(page).getByText('보너스 별사탕은 1일 최대 5개까지')).toBeInViewport()
  await dialog(page).getByRole('button', { name: '전체 사용' }).click()
  // At most 5 bonus candies count per day, so at least 3 of these 8 are other candy.
  await expect(amount(page)).toHaveValue('8')
  await dialog(page).getByRole('button', { name: '투표', exact: true }).click()
  await expect(page.getByRole('dialog', { name: '투표 완료' }).getByLabel('+8')).toBeVisible()
  await page.keyboard.press('Escape')
  await candidate(page, '권태오').click()
  await expect(dialog(page)).toContainText('오늘 보너스 투표 갯수를 모두 사용했습니다.')
  await amount(page).fill('1')
  await expect(dialog(page).getByRole('alert')).toHaveText('현재 최대 가능 투표수는 0개 입니다.')
})

test("every milestone is celebrated once, and one reached by the user's own vote after its result has been closed", async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address)
  await openApp(page, { link: 'vote/detail/4' })
  const milestones = (count: number) => page.getByRole('dialog', { name: `${count}개의 목표를 달성했습니다` })
  // Two milestones have been reached before the page opens; their celebration goes away by itself.
  await expect(milestones(2)).toBeVisible()
  await expect(milestones(2)).toBeHidden()

  await page.getByRole('button', { name: '46,210' }).click()
  // 46,210 + 13,790 = 60,000, which reaches the third milestone.
  await castVote(page, '13790')
  await expect(page.getByRole('dialog', { name: '투표 완료' })).toBeVisible()
  await expect(milestones(3)).toBeHidden()
  await page.keyboard.press('Escape')
  await expect(milestones(3)).toBeVisible()
  await page.keyboard.press('Escape')

  const { headers } = await apiCredentials(page, world.address, 'rich2')
  // Another account adds 40,000 for a total of 100,000, the fourth milestone, which the open page
  // must notice without a reload.
  const data = { vote_id: 4, vote_item_id: 401, amount: '40000', request_id: crypto.randomUUID() }
  await page.request.post(`${world.address}/functions/v1/voting-v2`, { data, headers })
  await expect(milestones(4)).toBeVisible()
})
