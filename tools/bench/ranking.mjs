import { setTimeout } from 'node:timers/promises'

import { median, timeBarePage, until, visitQuietly } from './phone.mjs'

const CANDIDATES = 500

/**
 * Runs in the page. Each call of `takeChanges` returns how many rows have changed since the last one, the longest task and
 * whether totals were fetched.
 */
function watchRows() {
  const changed = new Set()
  let longest = 0
  let isRefresh = false
  new MutationObserver((records) => {
    for (const { target } of records) {
      const row = (target instanceof Element ? target : target.parentElement)?.closest('li')
      if (row) changed.add(row)
    }
  }).observe(document.querySelector('ol'), {
    subtree: true,
    childList: true,
    characterData: true,
    attributes: true,
  })
  // Browsers report only tasks of 50 ms and more.
  new PerformanceObserver((list) => {
    for (const { duration } of list.getEntries()) longest = Math.max(longest, duration)
  }).observe({ type: 'longtask' })
  new PerformanceObserver((list) => {
    isRefresh ||= list.getEntries().some(({ name }) => name.includes('select=id%2Cvote_total'))
  }).observe({ type: 'resource' })
  window.takeChanges = () => {
    const changes = { rows: changed.size, longest, isRefresh }
    changed.clear()
    longest = 0
    isRefresh = false
    return changes
  }
}

/** Returns the processor time of the page's main thread in milliseconds. Other load on the machine does not change it. */
async function threadTime(page) {
  const { metrics } = await page.send('Performance.getMetrics')
  return metrics.find(({ name }) => name === 'TaskDuration').value * 1000
}

/** Watches a ranking and returns the processor time and the changes of each second. */
async function watchSeconds({ quietBrowser, address, seconds, vote }) {
  const page = await visitQuietly(quietBrowser, address)
  await page.evaluate(`(${until})(() => document.querySelector('ol li button')).then(() => {})`)
  await setTimeout(4000)
  await page.evaluate(`(${String(watchRows)})()`)
  await page.send('Performance.enable', { timeDomain: 'threadTicks' })
  const watched = []
  for (let second = 0; second < seconds; second++) {
    await vote?.()
    const before = await threadTime(page)
    await setTimeout(1000)
    watched.push({ time: (await threadTime(page)) - before, ...(await page.evaluate('takeChanges()')) })
  }
  await page.close()
  return watched
}

/** Returns the median time of the seconds with a refresh, less that of the seconds without. */
function refreshTime(watched) {
  const [refreshing, idle] = [true, false].map((isRefresh) =>
    median(watched.filter((second) => second.isRefresh === isRefresh).map(({ time }) => time)),
  )
  return refreshing - idle
}

export async function measureRanking({ quietBrowser, world, report }) {
  const address = `${world.address}/app/#vote/detail/${world.voteId}`
  const moving = await watchSeconds({ quietBrowser, address, seconds: 15, vote: () => world.vote(CANDIDATES) })
  const longest = Math.max(...moving.map((second) => second.longest))
  report({
    what: 'The longest task while all 500 totals change every second',
    figure: longest === 0 ? 'under 50 ms' : `${Math.round(longest)} ms`,
    value: longest,
    bare: await timeBarePage(quietBrowser, world),
    ratio: 0.6,
  })

  // A vote that has ended has no countdown and fetches totals every five seconds: the difference is the refresh.
  await world.endIn(-1)
  const still = await watchSeconds({ quietBrowser, address, seconds: 35 })
  const pollingPage = `${world.address}/bench/polling.html?vote=${world.voteId}`
  const bare = await watchSeconds({ quietBrowser, address: pollingPage, seconds: 35 })
  await world.endIn(60)
  report({ what: 'A refresh when nothing has changed', time: refreshTime(still), bare: refreshTime(bare), ratio: 2.5 })
  report({ what: '… re-rendered rows', value: Math.max(...still.map(({ rows }) => rows)), limit: 0 })
}
