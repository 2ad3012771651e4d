// Runs the end-to-end tests against the production build in a real browser. Arguments are passed to Playwright: a name
// selects the files whose names contain it, `-g "text"` the tests whose titles do.
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, readdirSync, renameSync, rmSync, statSync } from 'node:fs'
import { join, resolve } from 'node:path'

import { build } from 'vite'

import { browserPath } from './browser.mjs'
import { startLocalBackend } from './local-backend.mjs'

const sources = ['src', 'public', 'config', 'index.html', 'vite.config.ts', 'package-lock.json']
const cache = 'node_modules/.cache/journeys'

/** Modification time of the newest source file. The folder of its build has this name. */
function newestSourceTime() {
  const files = sources.flatMap((source) =>
    statSync(source).isFile() ? [source] : readdirSync(source, { recursive: true }).map((file) => join(source, file)),
  )
  return String(Math.trunc(Math.max(...files.map((file) => statSync(file).mtimeMs))))
}

async function buildOnce() {
  const folder = join(cache, newestSourceTime())
  if (existsSync(folder)) return folder
  const temporaryFolder = `${folder}-${process.pid}`
  process.env.VITE_ENVIRONMENT = 'local'
  // Some tests delay or abort the request of a chunk, which they find by its name.
  const output = { chunkFileNames: 'assets/[name]-[hash].js' }
  await build({ logLevel: 'error', build: { outDir: temporaryFolder, rolldownOptions: { output } } })
  if (existsSync(folder)) return temporaryFolder
  renameSync(temporaryFolder, folder)
  return folder
}

/** Deletes builds and results that are older than an hour. Another run may still use newer ones. */
function deleteOldFolders() {
  for (const old of existsSync(cache) ? readdirSync(cache) : []) {
    const folder = join(cache, old)
    if (Date.now() - statSync(folder).mtimeMs > 3_600_000) rmSync(folder, { recursive: true, force: true })
  }
}

/** Playwright searches the whole path for a name, and a folder above the project may contain it too. */
const toTestFilter = (argument, index, all) =>
  argument.startsWith('-') || /^-[^=]*$/.test(all[index - 1]) ? argument : `journeys/.*${argument}`

deleteOldFolders()
const dist = resolve(await buildOnce())
const backend = await startLocalBackend({ port: 0, dist })
const child = spawn('npx', ['playwright', 'test', ...process.argv.slice(2).map(toTestFilter)], {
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
