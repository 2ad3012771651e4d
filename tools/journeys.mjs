// Walks through the built application in a real browser. Arguments go on to Playwright: a name runs only some.
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, readdirSync, renameSync, rmSync, statSync } from 'node:fs'
import { join, resolve } from 'node:path'

import { build } from 'vite'

import { browserPath } from './browser.mjs'
import { startLocalBackend } from './local-backend.mjs'

const sources = ['src', 'public', 'config', 'index.html', 'vite.config.ts', 'package-lock.json']
const cache = 'node_modules/.cache/journeys'

/** When the newest source was written: its build stands in a folder of that name. */
function newestSource() {
  const files = sources.flatMap((source) =>
    statSync(source).isFile() ? [source] : readdirSync(source, { recursive: true }).map((file) => join(source, file)),
  )
  return String(Math.trunc(Math.max(...files.map((file) => statSync(file).mtimeMs))))
}

async function builtApplication() {
  const folder = join(cache, newestSource())
  if (existsSync(folder)) return folder
  const making = `${folder}-${process.pid}`
  process.env.VITE_ENVIRONMENT = 'local'
  // Some journeys hold back a part of the application, which they know by its name.
  const output = { chunkFileNames: 'assets/[name]-[hash].js' }
  await build({ logLevel: 'error', build: { outDir: making, rolldownOptions: { output } } })
  if (existsSync(folder)) return making
  renameSync(making, folder)
  return folder
}

/** Another run may still use what is there; an hour later nobody does. */
function tidyUp() {
  for (const old of existsSync(cache) ? readdirSync(cache) : []) {
    const folder = join(cache, old)
    if (Date.now() - statSync(folder).mtimeMs > 3_600_000) rmSync(folder, { recursive: true, force: true })
  }
}

/** Playwright looks for a name in the whole path, and the project may lie in a folder that bears it. */
const nameAJourney = (argument, index, all) =>
  argument.startsWith('-') || all[index - 1]?.startsWith('-') ? argument : `journeys/.*${argument}`

tidyUp()
const dist = resolve(await builtApplication())
const backend = await startLocalBackend({ port: 0, dist })
const child = spawn('npx', ['playwright', 'test', ...process.argv.slice(2).map(nameAJourney)], {
  stdio: 'inherit',
  env: {
    ...process.env,
    JOURNEYS_ADDRESS: backend.address,
    JOURNEYS_BROWSER: browserPath,
    JOURNEYS_RESULTS: resolve(cache, `results-${process.pid}`),
  },
})
const [code] = await once(child, 'close')
await backend.stop()
process.exit(code ?? 1)
