import pg from 'pg'

import { asCaller, type Caller } from '../caller'
import type { Database } from '../database'
import { catalogueOf } from '../rest/catalogue'
import { readQuery } from '../rest/grammar'
import { readRows } from '../rest/statements'

/** A row that was added or changed in a table that tells of it. */
export interface Change {
  readonly type: 'INSERT' | 'UPDATE'
  readonly table: string
  /** The column that the row is known by, and its value. */
  readonly key: string
  readonly value: string
  readonly at: string
}

/** Hears what `platform.notify_change()` says in a database, over a connection of its own; answers how to stop. */
export async function listenForChanges(
  place: pg.ClientConfig,
  tell: (change: Change) => void,
): Promise<() => Promise<void>> {
  const client = new pg.Client(place)
  client.on('error', () => {}) // the database is gone, and so is everybody who listens
  client.on('notification', ({ payload }) => tell(JSON.parse(payload!) as Change))
  await client.connect()
  await client.query('listen changes')
  return () => client.end()
}

/** Reads changed rows as the phone itself would, which takes care of its rights and of its filter. */
export function changedRows(database: Database) {
  const catalogue = catalogueOf(database)
  return async (caller: Caller, { table, key, value }: Change, filter?: string): Promise<object | undefined> => {
    const [, column, condition] = /^([^=]+)=(.*)$/s.exec(filter ?? '') ?? []
    const query = new URLSearchParams([[key, `eq.${value}`], ...(column ? [[column, condition!]] : [])])
    const { text, values } = readRows(await catalogue(), table, readQuery(query))
    const [answer] = await asCaller(database, caller, (own) => own.rows<{ body: string }>(text, [...values]))
    return (JSON.parse(answer!.body) as object[])[0]
  }
}
