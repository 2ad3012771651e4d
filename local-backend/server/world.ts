import { randomUUID } from 'node:crypto'

import pg from 'pg'

import { application } from './application'
import { databaseOf, openPool, type Database } from './database'
import { realtime, type Line } from './realtime'
import { changedRows, listenForChanges } from './realtime/changes'
import { makeTemplate, template } from './template'

/** A whole backend of its own: schema, seed and everything that happens to them. */
export interface World {
  readonly name: string
  /** Answers as the hosted backend would, without a port. */
  fetch(request: Request): Promise<Response>
  /** The server's end of a WebSocket of the realtime client. */
  connect(apikey: string, send: (text: string) => void): Line
  /** With the owner's rights. */
  readonly database: Database
  /** How many seconds the access tokens given from now on live. */
  tokenLife: number
  close(): Promise<void>
}

/** Runs one statement that must not share its connection with a transaction. */
async function onServer(folder: string, statement: string): Promise<void> {
  const client = new pg.Client({ host: folder, user: 'postgres', database: 'postgres' })
  await client.connect()
  try {
    await client.query(statement)
  } finally {
    await client.end()
  }
}

const year = 365 * 24 * 60 * 60

/** Opens a world on the server whose socket lies in the folder. */
export async function openWorld(folder: string): Promise<World> {
  await makeTemplate(folder)
  const name = `w${randomUUID().slice(0, 8)}`
  await onServer(folder, `create database ${name} template ${template} strategy file_copy`)
  const pool = openPool(folder, name)
  const database = databaseOf(pool)
  let stopHearing = async () => {}
  const world: World = {
    name,
    database,
    tokenLife: year,
    fetch: async (request) => app.fetch(request),
    connect: realtime({
      read: changedRows(database),
      async hear(tell) {
        stopHearing = await listenForChanges({ host: folder, user: 'postgres', database: name }, tell)
      },
    }),
    async close() {
      await stopHearing()
      await pool.end()
      await onServer(folder, `drop database ${name} with (force)`)
    },
  }
  const app = application({ database, tokenLife: () => world.tokenLife })
  return world
}
