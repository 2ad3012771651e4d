import { openPage, signedIn } from './phone.mjs'

/** Megabytes that are in use once nothing is left to be collected. */
async function usedMemory(cdp) {
  await cdp.send('HeapProfiler.collectGarbage')
  const { usedSize } = await cdp.send('Runtime.getHeapUsage')
  return usedSize / 1e6
}

function reportMemory(report, what, early, late) {
  const figure = `${early.toFixed(1)} MB, ${late.toFixed(1)} MB`
  report({ what, figure, value: late, limit: early * 1.1, target: '10 % more' })
}

/** Somebody who looks at one ranking for ten minutes. */
async function watchRanking({ browser, world, report }) {
  const { page, cdp, close } = await openPage(browser, (page) => page.clock.install())
  await page.goto(`${world.address}/app/#vote/detail/${world.voteId}`)
  await page.waitForFunction(() => document.querySelector('[data-page=VoteDetailPage] li button'))
  let early = 0
  for (let refresh = 1; refresh <= 600; refresh++) {
    if (refresh % 10 === 0) await world.vote(50)
    const answer = page.waitForResponse((response) => response.url().includes('select=id%2Cvote_total'))
    await page.clock.runFor(1000)
    await (await answer).finished()
    if (refresh === 60) early = await usedMemory(cdp)
  }
  reportMemory(report, 'Memory after 60 refreshes, and after 600', early, await usedMemory(cdp))
  await close()
}

/** Where a person goes every two minutes, and what they see there. */
const places = [
  ['vote/list', '[data-page=VoteListPage] li'],
  ['vote/detail/1', '[data-page=VoteDetailPage] li button'],
  ['purchase', 'button:has-text("₩")'],
  ['community/home', '[data-page=CommunityHomePage] article'],
  ['community/board_detail/1', '[data-page=BoardHomePage] article'],
]

/** Somebody who spends an hour with the application. */
async function spendAnHour({ browser, world, report }) {
  const { page, cdp, close } = await openPage(browser, (page) => page.clock.install())
  await page.addInitScript(await signedIn('rich', world))
  await page.goto(`${world.address}/app/`)
  let early = 0
  for (let minute = 2; minute <= 60; minute += 2) {
    for (const [link, sign] of places) {
      await page.evaluate((hash) => (location.hash = hash), link)
      await page.locator(`${sign}:visible`).first().waitFor()
      await page.clock.runFor(24_000)
      await page.goBack()
    }
    // By then the application has fetched and kept what it keeps.
    if (minute === 20) early = await usedMemory(cdp)
  }
  reportMemory(report, 'Memory after 20 minutes of use, and after an hour', early, await usedMemory(cdp))
  await close()
}

export async function measureMemory(means) {
  await spendAnHour(means)
  await watchRanking(means)
}
