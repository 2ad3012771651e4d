import { callerOf, expect, keepSession, sessionOf, stayedSignedIn, test, type Page } from './journey'

const duet = '새해 첫 듀엣, 먼저 부를 사람은?'
const votingCall = '**/functions/v1/voting-v2'
const dialog = (page: Page) => page.getByRole('dialog', { name: '투표:' })
const amount = (page: Page) => dialog(page).getByRole('textbox', { name: '투표 수' })
const balance = (page: Page) => dialog(page).getByRole('status')
const candidate = (page: Page, name: string) =>
  page.locator('[data-page=VoteDetailPage]').getByRole('listitem').filter({ hasText: name }).getByRole('button')

async function giveCandy(page: Page, candy: string): Promise<void> {
  await amount(page).fill(candy)
  await dialog(page).getByRole('button', { name: '투표', exact: true }).click()
}

test('from a cold start, signed out, to a vote that counts', async ({ page, openApp }) => {
  await openApp(page)
  await page.getByText(duet).first().click()
  await candidate(page, '도윤재').click()
  await page.getByRole('button', { name: '확인' }).click()
  await page.getByRole('button', { name: '로그인', exact: true }).click()
  await page.getByRole('button', { name: 'Login with Google' }).click()
  await page.getByRole('button', { name: '하루한곡' }).click()

  await candidate(page, '도윤재').click()
  await expect(balance(page)).toHaveText('131,755')
  await giveCandy(page, '1000')
  const done = page.getByRole('dialog', { name: '투표 완료' })
  await expect(done.getByLabel('+1,000')).toHaveText('+1,000')
  await expect(done).toContainText('하루한곡')
  // It lands before the eyes of who gave it: nothing moves behind the celebration.
  const ranking = page.locator('[data-page=VoteDetailPage] ol li')
  await expect(ranking.filter({ hasText: '50.00%' })).toHaveCount(2)
  const picture = page.waitForEvent('download')
  await done.getByRole('button', { name: '저장' }).click()
  expect((await picture).suggestedFilename()).toMatch(/\.png$/)
  await page.getByRole('button', { name: '확인' }).click()
  await page.keyboard.press('Escape')
  await expect(candidate(page, '도윤재')).toContainText('50.90%')

  // The home shows the same, before it has read anything anew.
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

test('a vote that does not count says why, and costs nothing', async ({ page, world, openApp }) => {
  await stayedSignedIn(page, world.address)
  await openApp(page, { link: 'vote/detail/1' })
  const refusals = [
    [403, { reason: 'ended' }, '투표 마감됨'],
    [403, { reason: 'not_started' }, '예정된 투표입니다.'],
    [409, { reason: 'WALLET_INSUFFICIENT_BALANCE' }, '별사탕이 부족합니다.'],
    [409, { domain_code: 'TX_CONFLICT_RETRYABLE', retryable: true }, '오류가 발생했습니다.'],
  ] as const
  for (const [status, json, message] of refusals) {
    await page.route(votingCall, (route) => route.fulfill({ status, json }))
    await candidate(page, '서하린').click()
    await expect(balance(page)).toHaveText('131,755')
    await giveCandy(page, '1000')
    await expect(page.getByText(message)).toBeVisible()
    await page.getByRole('button', { name: '확인' }).click()
    await page.unroute(votingCall)
  }
  await expect(candidate(page, '서하린')).toContainText('31.42%')

  // The session is over: the server takes neither the token nor its renewal.
  await page.route(votingCall, (route) => route.fulfill({ status: 401, json: {} }))
  await page.route('**/auth/v1/token*', (route) => route.fulfill({ status: 400, json: { error_code: 'bad_token' } }))
  await candidate(page, '서하린').click()
  await giveCandy(page, '1000')
  await expect(page.getByText('다시 로그인해주세요.')).toBeVisible()
})

test('the dialog opens before the account has been asked for again, and goes when it has withdrawn', async ({
  page,
  world,
  openApp,
}) => {
  const profile = '**/rest/v1/user_profiles?*'
  await stayedSignedIn(page, world.address)
  const isKnown = page.waitForResponse(profile)
  await openApp(page, { link: 'vote/detail/1' })
  await isKnown
  let answer = () => {}
  const isAnswered = new Promise<void>((resolve) => (answer = resolve))
  await page.route(profile, async (route) => {
    const response = await route.fetch()
    const [person] = (await response.json()) as object[]
    await isAnswered
    await route.fulfill({ response, json: [{ ...person, deleted_at: '2026-12-01T00:00:00Z' }] })
  })
  await candidate(page, '서하린').click()
  await expect(balance(page)).toHaveText('131,755')
  answer()
  await expect(page.getByText('탈퇴한 회원입니다.')).toBeVisible()
  await expect(dialog(page)).toBeHidden()
})

test('nobody gives more candy than they have', async ({ page, world, openApp }) => {
  let isReadable = false
  await page.route('**/rpc/get_wallet_summary', (route) => (isReadable ? route.fallback() : route.abort()))
  await stayedSignedIn(page, world.address, 'poor')
  await openApp(page, { link: 'vote/detail/1' })
  await candidate(page, '서하린').click()
  await dialog(page).getByRole('button', { name: '전체 사용' }).click()
  await dialog(page).getByRole('button', { name: '재시도' }).click()
  // Not before the tap, or what the application asks by itself would leave nothing to try again. A tap asks twice.
  isReadable = true
  await expect(balance(page)).toHaveText('3')
  await expect(amount(page)).toHaveValue('3')
  await amount(page).fill('4')
  await expect(dialog(page).getByRole('alert')).toHaveText('별사탕이 부족합니다.')
  await dialog(page).getByRole('button', { name: '전체 사용' }).click()
  await expect(amount(page)).toHaveValue('3')
  await dialog(page).getByRole('button', { name: '투표', exact: true }).click()
  await expect(page.getByRole('dialog', { name: '투표 완료' }).getByLabel('+3')).toBeVisible()
})

test('what goes at midnight is not offered after it, in a dialog that was left open', async ({
  page,
  world,
  openApp,
}) => {
  await page.clock.install()
  await stayedSignedIn(page, world.address)
  await openApp(page, { link: 'vote/detail/1' })
  await candidate(page, '서하린').click()
  await dialog(page).getByRole('button', { name: '전체 사용' }).click()
  await expect(amount(page)).toHaveValue('131,755')
  // Nothing can be read at that moment.
  await page.route(/\/(rest|auth)\/v1\//, (route) => route.abort())
  await page.clock.fastForward(24 * 60 * 60 * 1000)
  await expect(amount(page)).toHaveValue('131,710')
})

test('a user who closes the application during the celebration can give the same again', async ({
  page,
  world,
  openApp,
}) => {
  await stayedSignedIn(page, world.address)
  await openApp(page)
  for (const left of ['131,755', '131,655']) {
    await page.getByText(duet).first().click()
    await candidate(page, '도윤재').click()
    await expect(balance(page)).toHaveText(left)
    await giveCandy(page, '100')
    await page.getByRole('dialog', { name: '투표 완료' }).waitFor()
    await page.reload()
  }
})

for (const [when, isCounted] of [
  ['before', false],
  ['after', true],
] as const) {
  test(`a network lost ${when} the server has counted all candy leaves a doubt, and another try pays once`, async ({
    page,
    world,
    openApp,
  }) => {
    await stayedSignedIn(page, world.address)
    await openApp(page)
    await page.getByText(duet).first().click()
    await page.route(votingCall, async (route) => {
      if (isCounted) await route.fetch()
      await route.abort()
    })
    await candidate(page, '도윤재').click()
    await giveCandy(page, '131755')
    await expect(page.getByText('아직 알 수 없습니다.')).toBeVisible()
    await page.getByRole('button', { name: '확인' }).click()
    await candidate(page, '도윤재').click()
    await expect(balance(page)).toHaveText(isCounted ? '0' : '131,755')

    // The doubt outlasts the application.
    await page.unroute(votingCall)
    await page.reload()
    await page.getByText(duet).first().click()
    await candidate(page, '도윤재').click()
    await giveCandy(page, '131755')
    const word = isCounted
      ? page.getByText(/^131,755표는 .* 이미 반영되었습니다/)
      : page.getByRole('dialog', { name: '투표 완료' })
    await expect(word).toBeVisible()
    await page.keyboard.press('Escape')
    await candidate(page, '도윤재').click()
    await expect(balance(page)).toHaveText('0')
  })
}

test('a phone whose clock is hours off votes while the vote runs, whatever hangs', async ({ page, world, openApp }) => {
  await stayedSignedIn(page, world.address)
  await page.clock.install({ time: Date.now() + 3 * 60 * 60 * 1000 })
  await page.route('**/rest/v1/user_profiles?*', () => {})
  await openApp(page)
  await page.getByText(duet).first().click()
  await candidate(page, '도윤재').click()
  await expect(balance(page)).toHaveText('131,755')
})

test('what one person opened closes when another signs in in a second tab', async ({
  page,
  world,
  openApp,
  context,
}) => {
  await stayedSignedIn(page, world.address)
  await openApp(page, { link: 'vote/detail/1' })
  await candidate(page, '서하린').click()
  await expect(balance(page)).toHaveText('131,755')
  const tab = await context.newPage()
  await tab.goto(`${world.address}/health`)
  await tab.evaluate(keepSession, await sessionOf(page, world.address, 'poor'))
  await expect(dialog(page)).toBeHidden()
  await candidate(page, '서하린').click()
  await expect(balance(page)).toHaveText('3')
})

test('a link that closes the dialog of a vote under way keeps nobody from hearing what became of it', async ({
  page,
  world,
  openApp,
}) => {
  await page.addInitScript(() => {
    localStorage.push = ''
  })
  await stayedSignedIn(page, world.address)
  await openApp(page, { link: 'vote/detail/1' })
  let answer = () => {}
  const isAnswered = new Promise<void>((resolve) => (answer = resolve))
  await page.route(votingCall, async (route) => {
    await isAnswered
    await route.fulfill({ status: 403, json: { reason: 'ended' } })
  })
  await candidate(page, '서하린').click()
  await page.getByText('Push', { exact: true }).dispatchEvent('click')
  await page.getByLabel('action_url').fill('vote/list')
  await amount(page).fill('1000')
  await amount(page).press('Enter')
  await page.getByText('Send', { exact: true }).dispatchEvent('click')
  await page.getByText('두 시간 남았어요.').dispatchEvent('click')
  await expect(dialog(page)).toBeHidden()
  answer()
  await expect(page.getByRole('dialog')).toContainText('투표 마감됨')
})

test('votes for the partner’s award take bonus candy first, and only so much a day', async ({
  page,
  world,
  openApp,
}) => {
  await stayedSignedIn(page, world.address, 'haneul')
  await openApp(page, { link: 'vote/detail/5' })
  await candidate(page, '권태오').click()
  await expect(dialog(page)).toContainText('5회 (최대 5회)')
  await dialog(page).getByRole('button', { name: '전체 사용' }).click()
  await expect(amount(page)).toHaveValue('8')
  await dialog(page).getByRole('button', { name: '투표', exact: true }).click()
  await expect(page.getByRole('dialog', { name: '투표 완료' }).getByLabel('+8')).toBeVisible()
  await page.keyboard.press('Escape')
  await candidate(page, '권태오').click()
  await expect(dialog(page)).toContainText('오늘 보너스 투표 갯수를 모두 사용했습니다.')
  await amount(page).fill('1')
  await expect(dialog(page).getByRole('alert')).toHaveText('현재 최대 가능 투표수는 0개 입니다.')
})

test('every goal is celebrated once, one’s own after the vote has counted and its card is closed', async ({
  page,
  world,
  openApp,
}) => {
  await stayedSignedIn(page, world.address)
  await openApp(page, { link: 'vote/detail/4' })
  const goals = (count: number) => page.getByRole('dialog', { name: `${count}개의 목표를 달성했습니다` })
  await expect(goals(2)).toBeVisible()
  await expect(goals(2)).toBeHidden()

  await page.getByRole('button', { name: '46,210' }).click()
  await giveCandy(page, '13790')
  await expect(page.getByRole('dialog', { name: '투표 완료' })).toBeVisible()
  await expect(goals(3)).toBeHidden()
  await page.keyboard.press('Escape')
  await expect(goals(3)).toBeVisible()
  await page.keyboard.press('Escape')

  const { headers } = await callerOf(page, world.address, 'rich2')
  const data = { vote_id: 4, vote_item_id: 401, amount: '40000', request_id: crypto.randomUUID() }
  await page.request.post(`${world.address}/functions/v1/voting-v2`, { data, headers })
  await expect(goals(4)).toBeVisible()
})
