import type { Database } from '../server/database'

/** Adds all rows in one statement. The first row says which columns they have. */
export async function insertRows(database: Database, table: string, rows: readonly object[]): Promise<void> {
  const columns = Object.keys(rows[0] ?? {}).map((name) => `"${name}"`)
  const text = `insert into ${table} (${columns.join()})
    select ${columns.join()} from json_populate_recordset(null::${table}, $1)`
  await database.rows(text, [JSON.stringify(rows)])
}
