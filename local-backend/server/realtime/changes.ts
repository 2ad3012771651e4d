import pg from 'pg'

import { asCaller, type Caller } from '../caller'
import type { Database } from '../database'
import { catalogueOf } from '../rest/catalogue'
import { parseQuery } from '../rest/grammar'
import { selectQuery } from '../rest/statements'

/** A row that was inserted or updated, as `platform.notify_change()` reports it. */
export interface Change {
  readonly type: 'INSERT' | 'UPDATE'
  readonly table: string
  /** The primary key column and its value. */
  readonly key: string
  readonly value: string
  readonly at: string
}

/** Listens for notifications of `platform.notify_change()`, on its own connection. Returns a function that stops. */
export async function listenForChanges(
  config: pg.ClientConfig,
  onChange: (change: Change) => void,
): Promise<() => Promise<void>> {
  const client = new pg.Client(config)
  client.on('error', () => {}) // the server has stopped, and the world with it
  client.on('notification', ({ payload }) => onChange(JSON.parse(payload!) as Change))
  await client.connect()
  await client.query('listen changes')
  return () => client.end()
}

/** Fetches changed rows as the subscriber. So row level security and the subscriber's filter apply. */
export function changedRowReader(database: Database) {
  const catalogue = catalogueOf(database)
  return async (caller: Caller, { table, key, value }: Change, filter?: string): Promise<object | undefined> => {
    const [, column, condition] = /^([^=]+)=(.*)$/s.exec(filter ?? '') ?? []
    const query = new URLSearchParams([[key, `eq.${value}`], ...(column ? [[column, condition!]] : [])])
    const { text, values } = selectQuery(await catalogue(), table, parseQuery(query))
    const [result] = await asCaller(database, caller, (transaction) =>
      transaction.rows<{ body: string }>(text, [...values]),
    )
    return (JSON.parse(result!.body) as object[])[0]
  }
}
