import { expectReadable, stayedSignedIn, test } from './journey'

// Every screen once, with the eyes of a screen reader: names, roles, order and contrast.

test('the votes can be read by everybody', async ({ page, world, openApp }) => {
  await stayedSignedIn(page, world.address)
  await openApp(page)
  await page.getByRole('region', { name: '현재 진행중인 투표' }).getByRole('listitem').first().waitFor()
  await expectReadable(page)

  await page.getByRole('navigation').getByRole('button', { name: '투표' }).click()
  await page.getByRole('button', { name: 'PIC CHART' }).waitFor()
  await expectReadable(page)
})
