import { isObject } from '../body'
import { Failure } from '../failure'
import type { Catalogue, Procedure, Table } from './catalogue'
import { columnType, Statement, tableOf, whereSql } from './conditions'
import { split, unquote, type Level } from './grammar'
import { quoted } from './relations'
import { selectSql } from './select'

/** A finished statement. It answers one row: `body`, JSON as text, and `count`, its number of rows. */
export interface Query {
  readonly text: string
  readonly values: readonly string[]
}

const listOf = (rows: string) =>
  `select coalesce(json_agg(row), '[]')::text as body, count(*)::int as count from (${rows}) rows`

export function readRows(catalogue: Catalogue, name: string, level: Level): Query {
  const statement = new Statement(catalogue)
  const text = listOf(selectSql(statement, tableOf(catalogue, name), 't0', quoted(name), level))
  return { text, values: statement.values }
}

/** How many rows there are without limit and offset. */
export function countRows(catalogue: Catalogue, name: string, level: Level): Query {
  const statement = new Statement(catalogue)
  const where = whereSql(statement, tableOf(catalogue, name), 't0', level)
  return { text: `select count(*)::int as count from ${quoted(name)} t0${where}`, values: statement.values }
}

export interface Write {
  readonly method: 'POST' | 'PATCH' | 'DELETE'
  readonly body: unknown
  /** The columns to write, when the caller names them; else those of the body. */
  readonly columns: string | null
  /** Given for an upsert: what to do with a row that is there, and the columns that tell (else the primary key). */
  readonly conflict: { merge: boolean; columns: string | null } | undefined
  /** Without it nothing is read back, which needs no right to read. */
  readonly returning: boolean
}

const refuse = (message: string) => new Failure(400, { code: 'PGRST102', message, details: null, hint: null })

function writtenColumns(table: Table, { body, columns }: Write): string[] {
  const rows: unknown[] = Array.isArray(body) ? body : [body]
  if (!rows.every(isObject)) throw refuse(`The body for ${table.name} must be an object or a list of objects`)
  const names = columns ? split(columns).map(unquote) : [...new Set(rows.flatMap((row) => Object.keys(row)))]
  for (const name of names) columnType(table, name)
  return names
}

function insertSql(statement: Statement, table: Table, write: Write): string {
  const columns = writtenColumns(table, write)
  const names = columns.map(quoted).join(', ')
  const into = `insert into ${quoted(table.name)} as t0`
  if (!names) return `${into} default values`
  const rows = statement.value(JSON.stringify(Array.isArray(write.body) ? write.body : [write.body]), 'json')
  const insert = `${into} (${names}) select ${names} from json_populate_recordset(null::${quoted(table.name)}, ${rows})`
  if (!write.conflict) return insert
  const keys = write.conflict.columns ? split(write.conflict.columns).map(unquote) : table.primaryKey
  for (const key of keys) columnType(table, key)
  const changes = columns.map((column) => `${quoted(column)} = excluded.${quoted(column)}`).join(', ')
  return `${insert} on conflict (${keys.map(quoted).join(', ')}) do ${write.conflict.merge ? `update set ${changes}` : 'nothing'}`
}

function changeSql(statement: Statement, table: Table, write: Write, level: Level): string {
  // The hosted backend refuses it too: a forgotten filter would reach every row.
  if (!level.conditions.length) {
    const message = `${write.method === 'DELETE' ? 'DELETE' : 'UPDATE'} requires a WHERE clause`
    throw new Failure(400, { code: '21000', message, details: null, hint: null })
  }
  // Every row that the filters find would change, whatever the caller hoped for.
  if (level.limit !== undefined || level.offset) throw refuse(`A write to ${table.name} cannot be limited`)
  if (write.method === 'DELETE') return `delete from ${quoted(table.name)} t0${whereSql(statement, table, 't0', level)}`
  const columns = writtenColumns(table, write).map(quoted)
  if (!columns.length) throw refuse(`There is nothing to change in ${table.name}`)
  const given = statement.value(JSON.stringify(write.body), 'json')
  const changes = columns.map((column) => `${column} = given.${column}`).join(', ')
  const from = `json_populate_record(null::${quoted(table.name)}, ${given}) given`
  return `update ${quoted(table.name)} t0 set ${changes} from ${from}${whereSql(statement, table, 't0', level)}`
}

/** The level's filters choose the rows to change; the rest of it shapes what is returned. */
export function writeRows(catalogue: Catalogue, name: string, level: Level, write: Write): Query {
  const statement = new Statement(catalogue)
  const table = tableOf(catalogue, name)
  const change =
    write.method === 'POST' ? insertSql(statement, table, write) : changeSql(statement, table, write, level)
  if (!write.returning) return { text: change, values: statement.values }
  const rows = selectSql(statement, table, 't0', 'changed', { ...level, conditions: [] })
  return { text: `with changed as (${change} returning t0.*) ${listOf(rows)}`, values: statement.values }
}

function findProcedure({ procedures }: Catalogue, name: string, given: string[]): Procedure {
  const found = procedures.find(
    ({ name: own, takes }) =>
      own === name &&
      given.every((key) => takes.some((argument) => argument.name === key)) &&
      takes.every((argument) => argument.optional || given.includes(argument.name)),
  )
  if (found) return found
  const message = `Could not find the function public.${name}(${given.join(', ')}) in the schema cache`
  throw new Failure(404, { code: 'PGRST202', message, details: null, hint: null })
}

/** Calls a procedure by the names of its arguments. `single`: its answer is one value and not a list. */
export function callProcedure(
  catalogue: Catalogue,
  name: string,
  body: unknown,
  level: Level,
): Query & { single: boolean; silent: boolean } {
  if (!isObject(body)) throw refuse(`The arguments of ${name} must be a JSON object`)
  const procedure = findProcedure(catalogue, name, Object.keys(body))
  const statement = new Statement(catalogue)
  const takes = procedure.takes.filter((argument) => argument.name in body)
  const types = takes.map((argument) => `${quoted(argument.name)} ${argument.type}`).join(', ')
  const given = types && `json_to_record(${statement.value(JSON.stringify(body), 'json')}) as given(${types}), `
  const passed = takes.map((argument) => `${quoted(argument.name)} => given.${quoted(argument.name)}`).join(', ')
  const call = `${given}${quoted(procedure.name)}(${passed}) called`
  const single = !procedure.returnsSet
  const silent = procedure.returns === 'void'
  const table = procedure.table ? catalogue.tables.get(procedure.table) : undefined
  const rows = table
    ? selectSql(statement, table, 't0', `(select called.* from ${call})`, level)
    : `select to_json(called) as row from ${call}`
  const text = single ? `select row::text as body, 1 as count from (${rows}) rows` : listOf(rows)
  return { text, values: statement.values, single, silent }
}
