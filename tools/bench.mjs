// Measures speed and memory of the production build on a throttled processor, and compares them with the targets.
// An argument selects one measurement: firstload, opening, ranking, parsing or memory.
import { resolve } from 'node:path'

import { build, runnerImport } from 'vite'

import { measureFirstLoad } from './bench/first-load.mjs'
import { measureMemory } from './bench/memory.mjs'
import { measureOpening } from './bench/opening.mjs'
import { measureParsing } from './bench/parsing.mjs'
import { milliseconds, openBrowser, openPage, openQuietBrowser, CPU_SLOWDOWN } from './bench/phone.mjs'
import { measureRanking } from './bench/ranking.mjs'

const measurements = {
  firstload: measureFirstLoad,
  opening: measureOpening,
  ranking: measureRanking,
  parsing: measureParsing,
  memory: measureMemory,
}
const names = Object.keys(measurements)
const [selected = ''] = process.argv.slice(2)
const selectedNames = names.filter((name) => name.includes(selected.toLowerCase()))
if (selectedNames.length === 0) {
  console.error(`There is no measurement "${selected}". There are: ${names.join(', ')}.`)
  process.exit(1)
}

async function buildAll() {
  process.env.VITE_ENVIRONMENT = 'local'
  const cache = resolve('node_modules/.cache/bench')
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
      rolldownOptions: { input: ['bare', 'parsing', 'polling'].map((name) => `tools/bench/${name}.html`) },
    },
  })
  return { application, pages }
}

/** Serves a photograph for every image: the SVG images of the test data take far longer to render than real ones. */
async function replaceImages(browser, world) {
  const { page, close } = await openPage(browser)
  await page.goto(`${world.address}/cdn/artist/1.svg?w=86&h=86`)
  world.usePhotograph(await page.screenshot({ type: 'jpeg', clip: { x: 0, y: 0, width: 86, height: 86 } }))
  await close()
}

const missed = []

/**
 * Prints a value and its target. Times depend on the machine, so their target is a ratio to the time of a bare React
 * page, measured in the same minutes.
 */
function report({ what, time, value = time, figure, bare, ratio, limit = ratio && ratio * bare, target = limit }) {
  const shown = figure ?? (time === undefined ? String(value) : milliseconds(time))
  const reference = bare === undefined ? '' : `a bare page ${milliseconds(bare)}`
  const goal = ratio ? `target ${ratio} times that` : limit === undefined ? '' : `target ${target}`
  const isMissed = value > limit
  if (isMissed) missed.push(what)
  console.log(what.padEnd(58), shown.padStart(18), ' ', reference.padEnd(20), goal, isMissed ? ' MISSED' : '')
}

const folders = await buildAll()
const { module } = await runnerImport('./tools/bench/world.ts', { configFile: false, logLevel: 'error' })
const world = await module.benchWorld({ ...folders, candidates: 500 })
const browser = await openBrowser()
const quietBrowser = openQuietBrowser()
try {
  await replaceImages(browser, world)
  console.log(`\nOn a processor slowed down ${CPU_SLOWDOWN} times\n`)
  for (const name of selectedNames) await measurements[name]({ browser, quietBrowser, world, report })
  console.log(missed.length === 0 ? '\nEvery target is met.' : `\nMISSED: ${missed.join('; ')}`)
} finally {
  await browser.close()
  await quietBrowser.close()
  await world.stop()
}
