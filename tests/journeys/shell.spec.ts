import { expect, test, type Page } from './journey'

const tab = (page: Page, name: string) => page.getByRole('navigation').getByRole('button', { name, exact: true })

test('the first start leads to the votes that run', async ({ page, openApp }) => {
  await openApp(page)
  await expect(page.getByRole('heading', { name: '현재 진행중인 투표' })).toBeVisible()
  await expect(tab(page, '홈')).toHaveAttribute('aria-current', 'page')
})

test('a person moves between tabs and portals', async ({ page, openApp }) => {
  await openApp(page, { link: 'community/board_list' })
  await expect(page.getByRole('heading', { name: '게시판' })).toBeVisible()

  await tab(page, '마이').click()
  await expect(page.getByRole('dialog')).toContainText('로그인이 필요합니다')
  await page.getByRole('button', { name: '취소' }).click()
  await expect(tab(page, '홈')).toHaveAttribute('aria-current', 'page')

  await page.getByRole('button', { name: 'Quorvi' }).click()
  await tab(page, '투표').click()
  await expect(page.getByRole('heading', { name: '투표' })).toBeVisible()
})
