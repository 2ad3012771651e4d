import { setTimeout } from 'node:timers/promises'

import { median, timeBarePage, until, visitQuietly } from './phone.mjs'

const CANDIDATES = 500

/** In the page: notes which rows of its list change, how long the longest task takes and whether totals come, until it is asked. */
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
  // It tells only of tasks from 50 ms on.
  new PerformanceObserver((list) => {
    for (const { duration } of list.getEntries()) longest = Math.max(longest, duration)
  }).observe({ type: 'longtask' })
  new PerformanceObserver((list) => {
    isRefresh ||= list.getEntries().some(({ name }) => name.includes('select=id%2Cvote_total'))
  }).observe({ type: 'resource' })
  window.seen = () => {
    const seen = { rows: changed.size, longest, isRefresh }
    changed.clear()
    longest = 0
    isRefresh = false
    return seen
  }
}

/** Milliseconds that the page's own thread has been at work, whatever else the machine is busy with. */
async function threadTime(page) {
  const { metrics } = await page.send('Performance.getMetrics')
  return metrics.find(({ name }) => name === 'TaskDuration').value * 1000
}

/** What each of so many seconds brings to somebody who looks at a list. */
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
    watched.push({ time: (await threadTime(page)) - before, ...(await page.evaluate('seen()')) })
  }
  await page.close()
  return watched
}

/** What a refresh adds to a second, as a median. */
function refreshTime(watched) {
  const [refreshing, resting] = [true, false].map((isRefresh) =>
    median(watched.filter((second) => second.isRefresh === isRefresh).map(({ time }) => time)),
  )
  return refreshing - resting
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

  // A vote that is over has no countdown and reads new totals every five seconds: the difference is the refresh.
  await world.endIn(-1)
  const still = await watchSeconds({ quietBrowser, address, seconds: 35 })
  const asking = `${world.address}/bench/asking.html?vote=${world.voteId}`
  const bare = await watchSeconds({ quietBrowser, address: asking, seconds: 35 })
  await world.endIn(60)
  report({ what: 'A refresh when nothing has changed', time: refreshTime(still), bare: refreshTime(bare), ratio: 2.5 })
  report({ what: '… rows drawn again', value: Math.max(...still.map(({ rows }) => rows)), limit: 0 })
}
