// Measures how fast the built application is, on a processor slowed down four times, and prints it as a table.
import { execFileSync } from 'node:child_process'
import { resolve } from 'node:path'

import { chromium, devices } from '@playwright/test'
import { build, runnerImport } from 'vite'

const SLOWER = 4
const CANDIDATES = 500
const cache = resolve('node_modules/.cache/bench')
const rows = []

const report = (what, figure, target) => rows.push({ what, figure, target })
const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]
const milliseconds = (value) => `${value < 10 ? value.toFixed(1) : Math.round(value)} ms`

async function buildAll() {
  process.env.VITE_ENVIRONMENT = 'local'
  const application = `${cache}/application`
  const pages = `${cache}/pages`
  await build({ logLevel: 'warn', build: { outDir: application, emptyOutDir: true } })
  await build({
    configFile: false,
    root: 'tools/bench',
    base: './',
    logLevel: 'warn',
    build: {
      outDir: pages,
      emptyOutDir: true,
      rolldownOptions: { input: ['tools/bench/bare.html', 'tools/bench/reading.html'] },
    },
  })
  return { application, pages }
}

/** Resolves in the page, with the time since the visit began, once `isReady` holds. */
const noteReady = (page, isReady) =>
  page.addInitScript(`window.readyAt = new Promise((resolve) => {
    const look = () => (document.body && (${isReady})() ? resolve(performance.now()) : requestAnimationFrame(look))
    look()
  })`)

async function openPage(browser, prepare = () => {}) {
  const context = await browser.newContext({ ...devices['Pixel 7'], viewport: { width: 393, height: 852 } })
  const page = await context.newPage()
  const cdp = await context.newCDPSession(page)
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  await cdp.send('Performance.enable')
  await prepare(page)
  return { page, cdp, close: () => context.close() }
}

/** Time and script weight until a page is ready, each time in a browser that has never been there. */
async function firstLoad(browser, address, isReady) {
  const times = []
  let weight = 0
  for (let visit = 0; visit < 7; visit++) {
    const { page, cdp, close } = await openPage(browser, (page) => noteReady(page, isReady))
    const scripts = new Set()
    weight = 0
    await cdp.send('Network.enable')
    cdp.on('Network.responseReceived', ({ requestId, type }) => type === 'Script' && scripts.add(requestId))
    cdp.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
      if (scripts.has(requestId)) weight += encodedDataLength
    })
    await page.goto(address)
    times.push(await page.evaluate('readyAt'))
    await close()
  }
  return { time: median(times), weight: weight / 1000 }
}

async function measureFirstLoad(browser, { address }) {
  const bare = await firstLoad(browser, `${address}/bench/bare.html`, () => document.querySelector('[data-ready]'))
  const home = await firstLoad(browser, `${address}/app/`, () =>
    document.querySelector('[data-page=HomePage]')?.textContent.includes('첫눈 같은 목소리'),
  )
  report('Script to the first home screen (gzip)', `${Math.round(home.weight)} kB`, '200 kB')
  report('Time to the first home screen', milliseconds(home.time), `3 times bare React (${milliseconds(bare.time)})`)
  report('… compared with a bare React page', `${(home.time / bare.time).toFixed(1)} times`, '3 times')
}

async function measureReading(browser, { address, voteId }) {
  const { page, close } = await openPage(browser)
  await page.goto(`${address}/bench/reading.html`)
  const select = 'id,vote_id,vote_total,artist(*,artist_group(*)),artist_group(*)'
  const times = await page.evaluate(async (path) => {
    const answer = await fetch(path)
    return window.timeReading(await answer.json(), 30)
  }, `/rest/v1/vote_item?vote_id=eq.${voteId}&select=${select}`)
  report(
    `Reading ${CANDIDATES} candidates into records: first, then`,
    times.length && `${milliseconds(times[0])}, ${milliseconds(median(times))}`,
    'a few ms',
  )
  await close()
}

const isRankingShown = () => document.querySelectorAll('[data-page=VoteDetailPage] li button').length > 5

async function openVote(page, { address, voteId }) {
  await page.goto(`${address}/app/#vote/detail/${voteId}`)
  await page.waitForFunction(isRankingShown)
}

async function measureOpening(browser, world) {
  const { page, close } = await openPage(browser)
  await page.goto(`${world.address}/app/`)
  await page.getByText('첫눈 같은 목소리').first().waitFor()
  const time = await page.evaluate(
    async ([hash, isShown]) => {
      const start = performance.now()
      location.hash = hash
      const look = new Function(`return (${isShown})()`)
      while (!look()) await new Promise(requestAnimationFrame)
      return performance.now() - start
    },
    [`vote/detail/${world.voteId}`, String(isRankingShown)],
  )
  report(`Opening a vote of ${CANDIDATES} candidates from the home screen`, milliseconds(time), '')
  await close()
}

/** Main-thread time a refresh, and how many rows of the ranking it touched. */
async function refreshes(page, cdp, beforeEach) {
  const busy = async () => {
    const { metrics } = await cdp.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration').value * 1000
  }
  await page.evaluate(() => {
    window.touched = new Set()
    const note = (records) =>
      records.forEach(({ target }) => {
        const row = (target.nodeType === 1 ? target : target.parentElement)?.closest('li')
        if (row) window.touched.add(row)
      })
    window.observer = new MutationObserver(note)
    window.observer.observe(document.querySelector('[data-page=VoteDetailPage] ol'), {
      subtree: true,
      childList: true,
      characterData: true,
      attributes: true,
    })
  })
  const times = []
  let touched = 0
  for (let refresh = 0; refresh < 12; refresh++) {
    await beforeEach()
    const before = await busy()
    await page.waitForResponse((answer) => answer.url().includes('id%2Cvote_total'))
    await page.waitForTimeout(600)
    times.push((await busy()) - before)
    touched = Math.max(
      touched,
      await page.evaluate(() => {
        const { size } = window.touched
        window.touched.clear()
        return size
      }),
    )
  }
  await page.evaluate(() => window.observer.disconnect())
  return { time: median(times), touched }
}

async function measureRefreshes(browser, world) {
  const { page, cdp, close } = await openPage(browser)
  await openVote(page, world)
  await page.waitForTimeout(3000)
  const still = await refreshes(page, cdp, () => {})
  report('A refresh when nothing changed, main thread', milliseconds(still.time), '10 ms')
  report('… rows drawn again', String(still.touched), '0')
  const moving = await refreshes(page, cdp, () => world.vote(50))
  report('A refresh with 50 new totals and gliding rows, main thread', milliseconds(moving.time), '100 ms')
  report('… rows drawn again', String(moving.touched), 'those on screen')
  await close()
}

async function measureMemory(browser, world) {
  const { page, cdp, close } = await openPage(browser, (page) => page.clock.install())
  await openVote(page, world)
  const used = async () => {
    await cdp.send('HeapProfiler.collectGarbage')
    const { usedSize } = await cdp.send('Runtime.getHeapUsage')
    return usedSize / 1e6
  }
  let early = 0
  for (let refresh = 1; refresh <= 600; refresh++) {
    if (refresh % 10 === 0) await world.vote(50)
    const answer = page.waitForResponse((response) => response.url().includes('id%2Cvote_total'))
    await page.clock.runFor(1000)
    await (await answer).finished()
    if (refresh === 60) early = await used()
  }
  const late = await used()
  report('Memory after 60 refreshes, and after 600', `${early.toFixed(1)} MB, ${late.toFixed(1)} MB`, '10 % more')
  await close()
}

const executablePath = execFileSync('sh', ['-c', 'command -v chromium || command -v google-chrome || true'], {
  encoding: 'utf8',
}).trim()
const folders = await buildAll()
const { module } = await runnerImport('./tools/bench/world.ts', { configFile: false, logLevel: 'error' })
const world = await module.benchWorld({ ...folders, candidates: CANDIDATES })
const browser = await chromium.launch(executablePath ? { executablePath } : { channel: 'chrome' })
try {
  for (const measure of [measureFirstLoad, measureReading, measureOpening, measureRefreshes, measureMemory]) {
    await measure(browser, world)
  }
  const width = Math.max(...rows.map(({ what }) => what.length))
  const figures = Math.max(...rows.map(({ figure }) => figure.length))
  console.log(`\nOn a processor slowed down ${SLOWER} times\n`)
  for (const { what, figure, target } of rows) {
    console.log(`${what.padEnd(width)}  ${figure.padStart(figures)}${target && `  (target: ${target})`}`)
  }
} finally {
  await browser.close()
  await world.stop()
}
