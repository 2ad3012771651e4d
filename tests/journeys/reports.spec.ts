/*
 * Checks what leaves the app for analytics and error reporting, by reading back what the fake
 * endpoints of the test world received.
 */
import { expect, test } from './journey'

test('a purchase event that is still in the analytics outbox is sent at the next start', async ({
  page,
  request,
  world,
  openApp,
}) => {
  const purchase = {
    kind: 'purchase',
    id: 'GPA.1',
    aliases: ['GPA.1', 'op:9'],
    payload: { transaction_id: 'GPA.1', items: [], currency: 'KRW', value: 7_500 },
    created_at: new Date().toISOString(),
  }
  const outbox = JSON.stringify({ version: 2, pending: [purchase], delivered: [] })
  await openApp(page)
  // Storage belongs to the origin, so the app must be open before the outbox can be written. The
  // reload then makes a new start find it.
  await page.evaluate((text) => localStorage.setItem('analytics_ga4_outbox_v1', text), outbox)
  await page.reload()
  await page.waitForFunction(() => localStorage.analytics_ga4_outbox_v1.includes('"pending":[]'))
  const events = (await (await request.get(`${world.address}/fakes/analytics`)).json()) as { name: string }[]
  const purchases = events.filter(({ name }) => name === 'purchase')
  // `toMatchObject` also compares the length of an array, so a purchase sent twice would fail
  // here.
  expect(purchases).toMatchObject([{ parameters: { transaction_id: 'GPA.1' } }])
})

test('an uncaught error is reported without personal data', async ({ page, request, world, openApp }) => {
  await openApp(page, { link: 'vote/detail/3?typed=sora' })
  await page.evaluate(() => {
    // Thrown from a timer, the error stays uncaught in the page. Thrown directly, it would reject
    // `evaluate` and fail the test instead.
    setTimeout(() => {
      throw new RangeError('value out of range: "1999-12-01"')
    })
  })
  const reports = async () => (await (await request.get(`${world.address}/fakes/reports`)).json()) as object[]
  await expect.poll(reports).toMatchObject([
    {
      exception: { values: [{ type: 'RangeError', value: 'value out of range: …' }] },
      tags: { current_screen: /./ },
    },
  ])
  // "sora" comes from the link's query and the date from the error message.
  expect(JSON.stringify(await reports())).not.toMatch(/sora|1999-12/)
})
