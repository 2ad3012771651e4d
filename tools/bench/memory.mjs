import { openPage } from './phone.mjs'
import { isTotals, openRanking } from './ranking.mjs'

export async function measureMemory({ browser, world, report }) {
  const { page, cdp, close } = await openPage(browser, (page) => page.clock.install())
  await openRanking(page, world)
  const used = async () => {
    await cdp.send('HeapProfiler.collectGarbage')
    const { usedSize } = await cdp.send('Runtime.getHeapUsage')
    return usedSize / 1e6
  }
  let early = 0
  for (let refresh = 1; refresh <= 600; refresh++) {
    if (refresh % 10 === 0) await world.vote(50)
    const answer = page.waitForResponse(isTotals)
    await page.clock.runFor(1000)
    await (await answer).finished()
    if (refresh === 60) early = await used()
  }
  const late = await used()
  const figure = `${early.toFixed(1)} MB, ${late.toFixed(1)} MB`
  report({
    what: 'Memory after 60 refreshes, and after 600',
    figure,
    value: late,
    limit: early * 1.1,
    target: '10 % more',
  })
  await close()
}
