import { expect, test } from './journey'

test('a purchase that an earlier run could not report counts once, also with two tabs', async ({
  page,
  context,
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
  const sent: string[] = []
  let answer = () => {}
  const hold = new Promise<void>((resolve) => (answer = resolve))
  await context.route('**/outside/analytics', async (route) => {
    sent.push((route.request().postDataJSON() as { name: string }).name)
    await hold
    await route.continue()
  })

  await openApp(page)
  await page.evaluate((text) => localStorage.setItem('analytics_ga4_outbox_v1', text), outbox)
  await Promise.all([page.reload(), openApp(await context.newPage())])
  /** How many tabs are delivering, and how many wait until they can. */
  const turns = () =>
    page.evaluate(async () => {
      const { held = [], pending = [] } = await navigator.locks.query()
      return [held, pending].map((locks) => locks.filter(({ name }) => name?.endsWith(':delivery')).length)
    })
  await expect.poll(turns).toEqual([1, 1])
  answer()
  await expect.poll(turns).toEqual([0, 0])
  expect(sent).toEqual(['purchase'])
})

test('what breaks is reported, without anything that belongs to the person', async ({
  page,
  request,
  world,
  openApp,
}) => {
  await openApp(page, { link: 'vote/detail/3?typed=sora' })
  await page.evaluate(() => {
    setTimeout(() => {
      throw new RangeError('value out of range: "1999-12-01"')
    })
  })
  const reports = async () => (await (await request.get(`${world.address}/outside/reports`)).json()) as object[]
  await expect.poll(reports).toMatchObject([
    {
      exception: { values: [{ type: 'RangeError', value: 'value out of range: …' }] },
      tags: { current_screen: /./ },
    },
  ])
  expect(JSON.stringify(await reports())).not.toMatch(/sora|1999/)
})
