/*
 * Follows notifications and popups from their first appearance to the page they open or the choice
 * that hides them. What would come from outside the page, such as a push or the badge of the app
 * icon, is replaced by init scripts, which have to be added before `openApp` loads the page.
 */
import { expect, signInBeforeStart, test, type Page } from './journey'

/**
 * `exact` applies to strings only. A regular expression matches by its own rules.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })

test('the bell and the app icon show the number of unread notifications, which open their page or are all marked as read', async ({
  page,
  world,
  openApp,
}) => {
  // Writes the number to an attribute of the root element, where the test can read it.
  await page.addInitScript(() => {
    navigator.setAppBadge = async (count) => void (document.documentElement.dataset.badge = String(count))
  })
  await signInBeforeStart(page, world.address, 'longtime')
  await openApp(page, { link: 'post/post-1' })
  await expect(page.getByText('첫눈 무대 마지막 소절 들으신 분')).toBeVisible()
  await button(page, '알림함, 9+').last().click()
  await button(page, /^2번째 소식/).click()
  await expect(page.getByRole('heading', { name: '투표', exact: true })).toBeVisible()
  // The bell stops at "9+", but the badge gets the full number.
  await expect(page.locator('html')).toHaveAttribute('data-badge', '22')
  await page.goBack()
  await button(page, '모두 읽기').click()
  await expect(page.locator('html')).toHaveAttribute('data-badge', '0')
  await button(page, '뒤로').last().click()
  await expect(button(page, '알림함').last()).toBeVisible()
  await expect(page.getByText('첫눈 무대 마지막 소절 들으신 분')).toBeVisible()
})

test('a push notification opens its page, both when it starts the application and while it is running', async ({
  page,
  openApp,
}) => {
  await page.addInitScript(() => {
    localStorage.push = 'vote/detail/1'
  })
  await openApp(page)
  await expect(page.locator('[data-page=VoteDetailPage]')).toBeVisible()
  await page.goBack()
  // The application is running now, so this push takes the other path than the one set at the
  // start.
  await page.getByText('Push', { exact: true }).click()
  await page.getByLabel('action_url').fill('vote/list')
  await button(page, 'Send').click()
  await page.getByText('두 시간 남았어요.').click()
  await expect(page.locator('[data-page=VoteListPage]')).toBeVisible()
})

test('popups are shown one at a time, and one that was hidden for seven days is not shown at the next start', async ({
  page,
  openApp,
}) => {
  await openApp(page, { device: 'android', showPopups: true })
  const popup = page.getByRole('dialog')
  await expect(popup).toContainText('12월 31일 밤 11시부터')
  await button(page, '다음').click()
  await expect(popup).toContainText('모든 상품에 보너스가')
  await button(page, '다음').click()
  // The second tap on "next" has moved past the bonus popup, so another one is hidden here. The
  // bonus popup remains alone, with no next one.
  await button(page, '7일간 보지 않기').click()
  await expect(popup).toContainText('모든 상품에 보너스가')
  await expect(button(page, '다음')).toBeDisabled()
  await button(page, '닫기').click()
  await expect(popup).toBeHidden()

  // `openApp` fills the storage only once, so the choice survives the reload. A popup that was
  // merely closed returns.
  await page.reload()
  await expect(popup).toContainText('모든 상품에 보너스가')
  await expect(button(page, '다음')).toBeDisabled()
})
