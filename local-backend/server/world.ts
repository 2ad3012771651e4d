// A world is an isolated backend with its own copy of the database, for one test or one start.
import { randomUUID } from 'node:crypto'

import pg from 'pg'

import { application } from './application'
import { databaseOf, openPool, type Database } from './database'
import { realtimeServer, type RealtimeConnection } from './realtime'
import { changedRowReader, listenForChanges } from './realtime/changes'
import { makeTemplate, template } from './template'

export interface World {
  readonly name: string
  /** Handles a request like the hosted backend, without a network port. */
  fetch(request: Request): Promise<Response>
  /** Opens a connection for a WebSocket of the realtime client. */
  connect(apikey: string, send: (text: string) => void): RealtimeConnection
  /** Row level security does not apply. */
  readonly database: Database
  /** The lifetime of new access tokens, in seconds. */
  tokenLife: number
  close(): Promise<void>
}

/** Runs a statement that PostgreSQL does not allow within a transaction. */
async function runOnServer(folder: string, statement: string): Promise<void> {
  const client = new pg.Client({ host: folder, user: 'postgres', database: 'postgres' })
  await client.connect()
  try {
    await client.query(statement)
  } finally {
    await client.end()
  }
}

const year = 365 * 24 * 60 * 60

/** Creates a world on the PostgreSQL server whose socket is in `folder`. */
export async function openWorld(folder: string): Promise<World> {
  await makeTemplate(folder)
  const name = `w${randomUUID().slice(0, 8)}`
  await runOnServer(folder, `create database ${name} template ${template} strategy file_copy`)
  const pool = openPool(folder, name)
  const database = databaseOf(pool)
  let stopListening = async () => {}
  const world: World = {
    name,
    database,
    tokenLife: year,
    fetch: async (request) => app.fetch(request),
    connect: realtimeServer({
      fetchRow: changedRowReader(database),
      async listen(onChange) {
        stopListening = await listenForChanges({ host: folder, user: 'postgres', database: name }, onChange)
      },
    }),
    async close() {
      await stopListening()
      await pool.end()
      await runOnServer(folder, `drop database ${name} with (force)`)
    },
  }
  const app = application({ database, tokenLife: () => world.tokenLife })
  return world
}
