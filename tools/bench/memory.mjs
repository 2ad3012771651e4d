import { openPage, signInScript } from './phone.mjs'

/** Returns the JavaScript heap after a garbage collection, in megabytes. */
async function usedMemory(cdp) {
  await cdp.send('HeapProfiler.collectGarbage')
  const { usedSize } = await cdp.send('Runtime.getHeapUsage')
  return usedSize / 1e6
}

function reportMemory(report, what, early, late) {
  const figure = `${early.toFixed(1)} MB, ${late.toFixed(1)} MB`
  report({ what, figure, value: late, limit: early * 1.1, target: '10 % more' })
}

/** A user watches one ranking for ten minutes. */
async function watchRanking({ browser, world, report }) {
  const { page, cdp, close } = await openPage(browser, (page) => page.clock.install())
  await page.goto(`${world.address}/app/#vote/detail/${world.voteId}`)
  await page.waitForFunction(() => document.querySelector('[data-page=VoteDetailPage] li button'))
  let early = 0
  for (let refresh = 1; refresh <= 600; refresh++) {
    if (refresh % 10 === 0) await world.vote(50)
    const totals = page.waitForResponse((response) => response.url().includes('select=id%2Cvote_total'))
    await page.clock.runFor(1000)
    await (await totals).finished()
    if (refresh === 60) early = await usedMemory(cdp)
  }
  reportMemory(report, 'Memory after 60 refreshes, and after 600', early, await usedMemory(cdp))
  await close()
}

/** The pages that the user opens every two minutes, each with an element that shows that it has loaded. */
const pages = [
  ['vote/list', '[data-page=VoteListPage] li'],
  ['vote/detail/1', '[data-page=VoteDetailPage] li button'],
  ['purchase', 'button:has-text("₩")'],
  ['community/home', '[data-page=CommunityHomePage] article'],
  ['community/board_detail/1', '[data-page=BoardHomePage] article'],
]

/** A user spends an hour in the application. */
async function spendAnHour({ browser, world, report }) {
  const { page, cdp, close } = await openPage(browser, (page) => page.clock.install())
  await page.addInitScript(await signInScript('rich', world))
  await page.goto(`${world.address}/app/`)
  let early = 0
  for (let minute = 2; minute <= 60; minute += 2) {
    for (const [link, content] of pages) {
      await page.evaluate((hash) => (location.hash = hash), link)
      await page.locator(`${content}:visible`).first().waitFor()
      await page.clock.runFor(24_000)
      await page.goBack()
    }
    // The caches are full now.
    if (minute === 20) early = await usedMemory(cdp)
  }
  reportMemory(report, 'Memory after 20 minutes of use, and after an hour', early, await usedMemory(cdp))
  await close()
}

export async function measureMemory(options) {
  await spendAnHour(options)
  await watchRanking(options)
}
