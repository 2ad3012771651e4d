// Starts the local backend alone, at the address that config/local.json names.
import { readFileSync } from 'node:fs'

import { startLocalBackend } from './local-backend.mjs'

const { supabase } = JSON.parse(readFileSync(new URL('../config/local.json', import.meta.url), 'utf8'))
const { address } = await startLocalBackend({ port: Number(new URL(supabase.url).port) })
console.log(`The backend is ready at ${address}`)
