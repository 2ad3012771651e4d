import pg from 'pg'

/**
 * Runs SQL. Row level security applies only within `asCaller`. Returns times as ISO 8601 with microseconds, dates as
 * `YYYY-MM-DD`, bigint and numeric as decimal text.
 */
export interface Database {
  rows<Row = Record<string, unknown>>(text: string, values?: unknown[]): Promise<Row[]>
  /** Rolls back if `work` rejects. Within another transaction it is a savepoint. */
  transaction<T>(work: (database: Database) => Promise<T>): Promise<T>
}

const asText = (text: string) => text
const asIsoTime = (text: string) => text.replace(' ', 'T').replace(/([+-]\d\d)$/, '$1:00')
const parsers = new Map<number, (text: string) => unknown>([
  [pg.types.builtins.TIMESTAMPTZ, asIsoTime],
  [pg.types.builtins.TIMESTAMP, asIsoTime],
  [pg.types.builtins.DATE, asText],
])

// By default the driver parses times to `Date`, which has no microseconds.
const types: pg.CustomTypesConfig = {
  getTypeParser: (id: number, format?: 'text' | 'binary') =>
    (format !== 'binary' && parsers.get(id)) || pg.types.getTypeParser(id, format as 'text'),
}

export const openPool = (folder: string, database: string): pg.Pool => {
  const pool = new pg.Pool({ host: folder, user: 'postgres', database, types, max: 20 })
  pool.on('error', () => {}) // the server has closed an idle connection; the next query opens another
  return pool
}

/** Returns the rows of the last statement in the text. */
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
      await client.query('rollback').catch(() => {}) // fails if the connection is lost
      throw error
    } finally {
      client.release()
    }
  },
})
