import pg from 'pg'

import type { Database } from './database'
import { databaseOf, openPool } from './database'
import platform from './platform.sql?raw'

/** Every world is a copy of this database. */
export const template = 'template_world'

// All of it is loaded at once: what runs this outside of tests loads nothing later.
const schema = import.meta.glob<string>('../schema/*.sql', { query: '?raw', import: 'default', eager: true })
const seeds = import.meta.glob<(database: Database) => Promise<void>>('../seed/index.ts', {
  import: 'seed',
  eager: true,
})

/** Runs one file and says where in it a mistake lies. */
async function runFile(database: Database, name: string, text: string): Promise<void> {
  try {
    await database.rows(text)
  } catch (error) {
    const { message, position, hint } = error as Error & { position?: string; hint?: string }
    const line = position ? text.slice(0, Number(position)).split('\n').length : '?'
    throw new Error(`${name}:${line}: ${message}${hint ? ` (${hint})` : ''}`, { cause: error })
  }
}

/** Makes the template unless this server has it; several processes may ask at once. */
export async function makeTemplate(folder: string): Promise<void> {
  const server = new pg.Client({ host: folder, user: 'postgres', database: 'postgres' })
  await server.connect()
  try {
    await server.query('select pg_advisory_lock(1)')
    const there = await server.query('select from pg_database where datname = $1', [template])
    if (there.rowCount) return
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
    await server.end() // gives the lock back
  }
}
