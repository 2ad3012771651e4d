import pg from 'pg'

/**
 * SQL with the rights of the database's owner.
 * Times come as ISO text with microseconds, dates as `YYYY-MM-DD`, bigint and numeric as decimal text.
 */
export interface Database {
  rows<Row = Record<string, unknown>>(text: string, values?: unknown[]): Promise<Row[]>
  /** Everything or nothing; inside another transaction it undoes only its own part. */
  transaction<T>(work: (database: Database) => Promise<T>): Promise<T>
}

const asText = (text: string) => text
const asIsoTime = (text: string) => text.replace(' ', 'T').replace(/([+-]\d\d)$/, '$1:00')
const readers = new Map<number, (text: string) => unknown>([
  [pg.types.builtins.TIMESTAMPTZ, asIsoTime],
  [pg.types.builtins.TIMESTAMP, asIsoTime],
  [pg.types.builtins.DATE, asText],
])

// The driver would turn times into `Date`, which loses the microseconds.
const types: pg.CustomTypesConfig = {
  getTypeParser: (id: number, format?: 'text' | 'binary') =>
    (format !== 'binary' && readers.get(id)) || pg.types.getTypeParser(id, format as 'text'),
}

export const openPool = (folder: string, database: string): pg.Pool => {
  const pool = new pg.Pool({ host: folder, user: 'postgres', database, types, max: 20 })
  pool.on('error', () => {}) // an idle connection that the server closed; the next query takes a new one
  return pool
}

/** A text of several statements gives the rows of the last one. */
async function rows<Row>(client: pg.Pool | pg.PoolClient, text: string, values?: unknown[]): Promise<Row[]> {
  const results = [await client.query(text, values)].flat()
  return results.at(-1)?.rows ?? []
}

const inTransaction = (client: pg.PoolClient, depth: number): Database => ({
  rows: (text, values) => rows(client, text, values),
  async transaction(work) {
    await client.query(`savepoint step${depth}`)
    try {
      return await work(inTransaction(client, depth + 1))
    } catch (error) {
      await client.query(`rollback to step${depth}`)
      throw error
    }
  },
})

export const databaseOf = (pool: pg.Pool): Database => ({
  rows: (text, values) => rows(pool, text, values),
  async transaction(work) {
    const client = await pool.connect()
    try {
      await client.query('begin')
      const result = await work(inTransaction(client, 1))
      await client.query('commit')
      return result
    } catch (error) {
      await client.query('rollback').catch(() => {}) // the connection itself may be what failed
      throw error
    } finally {
      client.release()
    }
  },
})
