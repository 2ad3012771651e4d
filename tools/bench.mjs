// Measures how fast the built application is, on a processor slowed down four times, and prints it as a table.
// An argument runs only some: firstload, reading, opening, community, refreshes or memory.
import { execFileSync } from 'node:child_process'
import { resolve } from 'node:path'

import { chromium, devices } from '@playwright/test'
import { build, runnerImport } from 'vite'

const SLOWER = 4
const CANDIDATES = 500
const cache = resolve('node_modules/.cache/bench')
const rows = []
const [wanted = ''] = process.argv.slice(2)

const report = (what, figure, target = '', isMet = true) => rows.push({ what, figure, target, isMet })
const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]
const milliseconds = (value) => `${value < 20 ? value.toFixed(1) : Math.round(value)} ms`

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
  page.addInitScript(`window.readyAt = new Promise((resolve, reject) => {
    setTimeout(() => reject(new Error('The page did not get ready')), 60_000)
    const look = () => (document.body && (${isReady})() ? resolve(performance.now()) : requestAnimationFrame(look))
    look()
  })`)

async function openPage(browser, prepare = async () => {}) {
  const context = await browser.newContext({ ...devices['Pixel 7'], viewport: { width: 393, height: 852 } })
  const page = await context.newPage()
  const cdp = await context.newCDPSession(page)
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  // Counts what this page's own thread does, whatever else the machine is busy with.
  await cdp.send('Performance.enable', { timeDomain: 'threadTicks' })
  // The operators' popups would lie over what is measured.
  await page.addInitScript(`localStorage.hide_popup_until_1 = localStorage.hide_popup_until_2 = '9999999999999'`)
  await prepare(page)
  return { page, cdp, close: () => context.close() }
}

/** Time and script weight until a page is ready, in a browser that has never been there. */
async function firstVisit(browser, address, isReady) {
  const { page, cdp, close } = await openPage(browser, (page) => noteReady(page, isReady))
  const scripts = new Set()
  let weight = 0
  await cdp.send('Network.enable')
  cdp.on('Network.responseReceived', ({ requestId, type }) => type === 'Script' && scripts.add(requestId))
  cdp.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (scripts.has(requestId)) weight += encodedDataLength / 1000
  })
  await page.goto(address)
  const time = await page.evaluate('readyAt')
  await close()
  return { time, weight }
}

async function measureFirstLoad(browser, { address }) {
  const visits = []
  // In turn, so that whatever else the machine does slows down both.
  for (let visit = 0; visit < 9; visit++) {
    const bare = await firstVisit(browser, `${address}/bench/bare.html`, () => document.querySelector('[data-ready]'))
    // A phone also checks its connection, its version and itself before it shows the home.
    const home = await firstVisit(browser, `${address}/app/?device=android`, () =>
      document.querySelector('[data-page=HomePage]')?.textContent.includes('모두의 투표'),
    )
    visits.push({ bare: bare.time, time: home.time, weight: home.weight })
  }
  const [bare, home] = [median(visits.map((visit) => visit.bare)), median(visits.map(({ time }) => time))]
  const weight = Math.max(...visits.map((visit) => visit.weight))
  report('Script to the first home screen (gzip)', `${Math.round(weight)} kB`, '200 kB', weight <= 200)
  report('Time to the first home screen', `${milliseconds(home)}, bare React ${milliseconds(bare)}`)
  const times = home / bare
  report('… compared with a bare React page', `${times.toFixed(1)} times`, '3 times', times <= 3)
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
    `${milliseconds(times[0])}, ${milliseconds(median(times))}`,
    'a few ms',
    median(times) < 10,
  )
  await close()
}

const isRankingShown = () => document.querySelectorAll('[data-page=VoteDetailPage] li button').length > 5

async function openVote(page, { address, voteId }) {
  await page.goto(`${address}/app/#vote/detail/${voteId}`)
  await page.waitForFunction(isRankingShown)
}

/** Milliseconds from a tap until a page shows more than five of what `rows` finds. */
const openingTime = (button, rows) =>
  button.evaluate(async (element, rows) => {
    const start = performance.now()
    element.click()
    while (document.querySelectorAll(rows).length <= 5 && performance.now() - start < 20_000)
      await new Promise(requestAnimationFrame)
    return performance.now() - start
  }, rows)

async function measureOpening(browser, world) {
  const { page, close } = await openPage(browser)
  await page.goto(`${world.address}/app/`)
  const card = page.getByRole('button', { name: '모두의 투표' }).first()
  await card.waitFor()
  // By then the application has fetched what may come next.
  await page.waitForTimeout(5_000)
  const store = await openingTime(page.getByRole('button', { name: '상점' }).last(), '[data-page=StorePage] li button')
  report('Opening the store', milliseconds(store), '500 ms', store <= 500)
  await page.getByRole('button', { name: '홈' }).last().click()
  const vote = await openingTime(card, '[data-page=VoteDetailPage] li button')
  report(`Opening a vote of ${CANDIDATES} candidates from the home screen`, milliseconds(vote))
  await close()
}

async function measureCommunity(browser, { address }) {
  const { page, close } = await openPage(browser)
  await page.goto(`${address}/app/#community/board_list`)
  const board = page.getByRole('button', { name: '서하린' })
  await board.waitFor()
  await page.waitForTimeout(5_000)
  const boards = await openingTime(board, '[data-page=BoardHomePage] article')
  report('Opening the boards of an artist', milliseconds(boards), '500 ms', boards <= 500)
  await page.waitForTimeout(1_000)
  const guide = page.getByRole('button', { name: '첫 공연 가시는 분들께' })
  const post = await openingTime(guide, '[data-page=PostViewPage] article span')
  report('Opening a post', milliseconds(post), '500 ms', post <= 500)
  await close()
}

const isTotals = (answer) => answer.url().includes('select=id%2Cvote_total')

/** Notes which rows of the ranking change, until they are asked for. */
const noteChangedRows = (page) =>
  page.evaluate(() => {
    const changed = new Set()
    const observer = new MutationObserver((records) => {
      for (const { target } of records) {
        const row = (target instanceof Element ? target : target.parentElement)?.closest('li')
        if (row) changed.add(row)
      }
    })
    const ranking = document.querySelector('[data-page=VoteDetailPage] ol')
    observer.observe(ranking, { subtree: true, childList: true, characterData: true, attributes: true })
    window.changedRows = () => {
      const { size } = changed
      changed.clear()
      return size
    }
  })

/** What the page's thread does in each of so many seconds, and whether new totals came in it. */
async function watchSeconds(browser, world, { seconds, vote }) {
  const { page, cdp, close } = await openPage(browser)
  await openVote(page, world)
  await page.waitForTimeout(4000)
  await noteChangedRows(page)
  let refreshes = 0
  page.on('response', (answer) => (refreshes += isTotals(answer)))
  const busy = async () => {
    const { metrics } = await cdp.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration').value * 1000
  }
  const watched = []
  for (let second = 0; second < seconds; second++) {
    await vote?.()
    const before = { time: await busy(), refreshes }
    await page.waitForTimeout(1000)
    const time = (await busy()) - before.time
    watched.push({ time, isRefresh: refreshes > before.refreshes, rows: await page.evaluate('changedRows()') })
  }
  await close()
  return watched
}

const timeOf = (seconds) => median(seconds.map(({ time }) => time))
const rowsOf = (seconds) => median(seconds.map(({ rows }) => rows))

async function measureRefreshes(browser, world) {
  const moving = await watchSeconds(browser, world, { seconds: 12, vote: () => world.vote(50, 'anybody') })
  const crowded = await watchSeconds(browser, world, { seconds: 12, vote: () => world.vote(50, 'the first') })
  // A vote that is over has no countdown and reads new totals every five seconds: the difference is the refresh.
  await world.endIn(-1)
  const still = await watchSeconds(browser, world, { seconds: 35 })
  await world.endIn(60)
  const [refreshing, resting] = [true, false].map((isRefresh) =>
    still.filter((second) => second.isRefresh === isRefresh),
  )

  const refresh = timeOf(refreshing) - timeOf(resting)
  const redrawn = Math.max(...still.map(({ rows }) => rows))
  const gliding = timeOf(moving)
  report('A refresh when nothing changed, main thread', milliseconds(refresh), '10 ms', refresh <= 10)
  report('… rows drawn again', String(redrawn), '0', redrawn === 0)
  report('A second with 50 new totals and gliding rows, main thread', milliseconds(gliding), '100 ms', gliding <= 100)
  report('… rows drawn again', String(rowsOf(moving)), 'those that changed', rowsOf(moving) <= 50)
  report('… when all 50 are at the top, on screen', `${milliseconds(timeOf(crowded))}, ${rowsOf(crowded)} rows`)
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
    if (refresh % 10 === 0) await world.vote(50, 'anybody')
    const answer = page.waitForResponse(isTotals)
    await page.clock.runFor(1000)
    await (await answer).finished()
    if (refresh === 60) early = await used()
  }
  const late = await used()
  const figure = `${early.toFixed(1)} MB, ${late.toFixed(1)} MB`
  report('Memory after 60 refreshes, and after 600', figure, '10 % more', late <= early * 1.1)
  await close()
}

const executablePath = execFileSync('sh', ['-c', 'command -v chromium || command -v google-chrome || true'], {
  encoding: 'utf8',
}).trim()
const folders = await buildAll()
const { module } = await runnerImport('./tools/bench/world.ts', { configFile: false, logLevel: 'error' })
const world = await module.benchWorld({ ...folders, candidates: CANDIDATES })
// Names from outside lead nowhere at once, as if the phone had them already.
const args = ['--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1']
const browser = await chromium.launch({ args, ...(executablePath ? { executablePath } : { channel: 'chrome' }) })
try {
  const { page, close } = await openPage(browser)
  await page.goto(`${world.address}/cdn/artist/1.svg?w=86&h=86`)
  world.usePhotograph(await page.screenshot({ type: 'jpeg', clip: { x: 0, y: 0, width: 86, height: 86 } }))
  await close()
  const measures = [measureFirstLoad, measureReading, measureOpening, measureCommunity, measureRefreshes, measureMemory]
  for (const measure of measures) {
    if (!measure.name.toLowerCase().includes(wanted.toLowerCase())) continue
    await measure(browser, world)
  }
  const width = Math.max(...rows.map(({ what }) => what.length))
  const figures = Math.max(...rows.map(({ figure }) => figure.length))
  console.log(`\nOn a processor slowed down ${SLOWER} times\n`)
  for (const { what, figure, target, isMet } of rows) {
    const verdict = target && `  (target: ${target})${isMet ? '' : '  MISSED'}`
    console.log(`${what.padEnd(width)}  ${figure.padStart(figures)}${verdict}`)
  }
  const missed = rows.filter(({ isMet }) => !isMet).length
  console.log(
    missed === 0
      ? '\nEvery target is met.'
      : `\nMISSED: ${missed} of ${rows.filter((row) => row.target).length} targets`,
  )
} finally {
  await browser.close()
  await world.stop()
}
