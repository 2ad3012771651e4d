import pg from 'pg'

import type { Database } from './database'
import { databaseOf, openPool } from './database'
import platform from './platform.sql?raw'

/** The template database, of which every world is a copy. */
export const template = 'template_world'

// Eager, because the npm scripts load this with Vite's `runnerImport`, which can import nothing later.
const schema = import.meta.glob<string>('../schema/*.sql', { query: '?raw', import: 'default', eager: true })
const seeds = import.meta.glob<(database: Database) => Promise<void>>('../seed/index.ts', {
  import: 'seed',
  eager: true,
})

/** Runs an SQL file. Adds file name and line to the message of an error. */
async function runFile(database: Database, name: string, text: string): Promise<void> {
  try {
    await database.rows(text)
  } catch (error) {
    const { message, position, hint } = error as Error & { position?: string; hint?: string }
    const line = position ? text.slice(0, Number(position)).split('\n').length : '?'
    throw new Error(`${name}:${line}: ${message}${hint ? ` (${hint})` : ''}`, { cause: error })
  }
}

/** Creates the template if this server has none. An advisory lock lets only one process do so. */
export async function makeTemplate(folder: string): Promise<void> {
  const server = new pg.Client({ host: folder, user: 'postgres', database: 'postgres' })
  await server.connect()
  try {
    await server.query('select pg_advisory_lock(1)')
    const existing = await server.query('select from pg_database where datname = $1', [template])
    if (existing.rowCount) return
    await server.query('drop database if exists making')
    await server.query('create database making')
    const pool = openPool(folder, 'making')
    try {
      const database = databaseOf(pool)
      await runFile(database, 'server/platform.sql', platform)
      for (const [path, text] of Object.entries(schema)) await runFile(database, path.replace('../', ''), text)
      for (const seed of Object.values(seeds)) await seed(database)
      await database.rows('analyze')
    } finally {
      await pool.end()
    }
    await server.query(`alter database making rename to ${template}`)
  } finally {
    await server.end() // releases the lock
  }
}
