import type { Database } from '../server/database'

/** Inserts rows in one statement. Only the columns of the first row are stored. */
export async function insertRows(database: Database, table: string, rows: readonly object[]): Promise<void> {
  const columns = Object.keys(rows[0] ?? {}).map((name) => `"${name}"`)
  const text = `insert into ${table} (${columns.join()})
    select ${columns.join()} from json_populate_recordset(null::${table}, $1)`
  await database.rows(text, [JSON.stringify(rows)])
}
