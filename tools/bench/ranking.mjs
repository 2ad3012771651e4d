import { median, openPage } from './phone.mjs'

const CANDIDATES = 500

export const isTotals = (answer) => answer.url().includes('select=id%2Cvote_total')

export async function openRanking(page, { address, voteId }) {
  await page.goto(`${address}/app/#vote/detail/${voteId}`)
  await page.waitForFunction(() => document.querySelector('[data-page=VoteDetailPage] li button'))
}

/** Notes in the page which rows of the ranking change and how long the longest task takes, until it is asked for them. */
const watchRanking = (page) =>
  page.evaluate(() => {
    const changed = new Set()
    let longest = 0
    new MutationObserver((records) => {
      for (const { target } of records) {
        const row = (target instanceof Element ? target : target.parentElement)?.closest('li')
        if (row) changed.add(row)
      }
    }).observe(document.querySelector('[data-page=VoteDetailPage] ol'), {
      subtree: true,
      childList: true,
      characterData: true,
      attributes: true,
    })
    // It tells only of tasks from 50 ms on.
    new PerformanceObserver((list) => {
      for (const { duration } of list.getEntries()) longest = Math.max(longest, duration)
    }).observe({ type: 'longtask' })
    window.seen = () => {
      const seen = { rows: changed.size, longest }
      changed.clear()
      longest = 0
      return seen
    }
  })

/** What each of so many seconds brings to somebody who looks at the ranking. */
async function watchSeconds({ browser, world, seconds, vote, measure }) {
  const { page, cdp, close } = await openPage(browser)
  await openRanking(page, world)
  await page.waitForTimeout(4000)
  await watchRanking(page)
  const busy = await measure?.(cdp)
  let refreshes = 0
  page.on('response', (answer) => (refreshes += isTotals(answer)))
  const watched = []
  for (let second = 0; second < seconds; second++) {
    await vote?.()
    const before = { refreshes, time: await busy?.() }
    await page.waitForTimeout(1000)
    const time = (await busy?.()) - before.time
    watched.push({ time, isRefresh: refreshes > before.refreshes, ...(await page.evaluate('seen()')) })
  }
  await close()
  return watched
}

/** Milliseconds that the page's own thread has been at work, whatever else the machine is busy with. */
async function threadTime(cdp) {
  await cdp.send('Performance.enable', { timeDomain: 'threadTicks' })
  return async () => {
    const { metrics } = await cdp.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration').value * 1000
  }
}

export async function measureRanking({ browser, world, report }) {
  const moving = await watchSeconds({ browser, world, seconds: 15, vote: () => world.vote(CANDIDATES) })
  const longest = Math.max(...moving.map((second) => second.longest))
  report({
    what: 'The longest task while all 500 totals change every second',
    figure: longest === 0 ? 'under 50 ms' : `${Math.round(longest)} ms`,
    value: longest,
    limit: 60,
  })

  // A vote that is over has no countdown and reads new totals every five seconds: the difference is the refresh.
  await world.endIn(-1)
  const still = await watchSeconds({ browser, world, seconds: 35, measure: threadTime })
  await world.endIn(60)
  const [refreshing, resting] = [true, false].map((isRefresh) =>
    median(still.filter((second) => second.isRefresh === isRefresh).map(({ time }) => time)),
  )
  report({ what: 'A refresh when nothing has changed', time: refreshing - resting, limit: 10 })
  report({ what: '… rows drawn again', value: Math.max(...still.map(({ rows }) => rows)), limit: 0 })
}
