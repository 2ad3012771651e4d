// Starts a local backend and the development server, each on a free port.
import { readFileSync } from 'node:fs'

import { createServer } from 'vite'

import { startLocalBackend } from './local-backend.mjs'

// Must come before `createServer`, as vite.config.ts picks the configuration file by this
// variable.
process.env.VITE_ENVIRONMENT = 'local'
const { supabase } = JSON.parse(readFileSync(new URL('../config/local.json', import.meta.url), 'utf8'))
const backend = await startLocalBackend({ port: 0 })

const insertBackendUrl = {
  name: 'insert-backend-url',
  transformIndexHtml: {
    order: 'post',
    // The backend gets a free port at each start, so the host from config/local.json is replaced
    // in the page. This works only after the configuration has been inlined, hence the order
    // `post`.
    handler: (html) => html.replaceAll(new URL(supabase.url).host, new URL(backend.address).host),
  },
}
const server = await createServer({ plugins: [insertBackendUrl], logLevel: 'warn' })
await server.listen()
console.log(`Quorvi is ready at ${server.resolvedUrls.local[0]}`)
console.log(`Analytics events: ${backend.address}/fakes/analytics, error reports: ${backend.address}/fakes/reports`)
