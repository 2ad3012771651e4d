// Starts the local backend alone, at the address that config/local.json names.
import { readFileSync } from 'node:fs'

import { runnerImport } from 'vite'

const { supabase } = JSON.parse(readFileSync(new URL('../config/local.json', import.meta.url), 'utf8'))
const { module } = await runnerImport('./local-backend/server/serve.ts', { configFile: false, logLevel: 'error' })
const { address } = await module.serve({ port: Number(new URL(supabase.url).port) })
console.log(`The backend answers at ${address}`)
