/*
 * Builds the SQL for reads, counts, writes and procedure calls, without running it. Each exported
 * function creates its own `Statement`, looks names up in the catalogue and returns the text with
 * the values that were bound on the way. `listOf` turns a query with the column `row` into the
 * single result row that the routes expect. A write that returns rows becomes a common table
 * expression, from which `selectSql` reads as if it were the table.
 */
import { isObject } from '../body'
import type { Catalogue, Procedure, Table } from './catalogue'
import { columnType, Statement, tableOf, whereSql } from './conditions'
import { split, unquote, type Level } from './grammar'
import { quoted } from './relations'
import { restError } from './rest-error'
import { selectSql } from './select'

/** An SQL statement with its parameters. It returns one row: `body`, the response as JSON, and `count`, its rows. */
export interface Query {
  readonly text: string
  readonly values: readonly string[]
}

/**
 * Without the cast to `int`, `pg` would by default return the count as a string, and comparisons
 * such as `count === 1` would fail. Over no rows `json_agg` gives null, hence the `coalesce`.
 */
const listOf = (rows: string) =>
  `select coalesce(json_agg(row), '[]')::text as body, count(*)::int as count from (${rows}) rows`

export function selectQuery(catalogue: Catalogue, name: string, level: Level): Query {
  const statement = new Statement(catalogue)
  const text = listOf(selectSql(statement, tableOf(catalogue, name), 't0', quoted(name), level))
  return { text, values: statement.values }
}

/** Counts the rows without limit and offset. */
export function countQuery(catalogue: Catalogue, name: string, level: Level): Query {
  // A fresh statement, because the values must match the placeholders of this text and not those
  // of the select.
  const statement = new Statement(catalogue)
  const where = whereSql(statement, tableOf(catalogue, name), 't0', level)
  return { text: `select count(*)::int as count from ${quoted(name)} t0${where}`, values: statement.values }
}

export interface Write {
  readonly method: 'POST' | 'PATCH' | 'DELETE'
  readonly body: unknown
  /** The parameter `columns`. Null: the keys of the body. */
  readonly columns: string | null
  /** Set for an upsert: whether to update an existing row, and the parameter `on_conflict` (null: the primary key). */
  readonly conflict: { merge: boolean; columns: string | null } | undefined
  /** False: the statement needs no permission to read the rows. */
  readonly returning: boolean
}

const bodyError = (message: string) => restError(400, 'PGRST102', message)

function writtenColumns(table: Table, { body, columns }: Write): string[] {
  const rows: unknown[] = Array.isArray(body) ? body : [body]
  if (!rows.every(isObject)) throw bodyError(`The body for ${table.name} must be an object or a list of objects`)
  // Without the parameter, the columns are the union of the keys: `[{"a":1},{"b":2}]` writes `a`
  // and `b`, with null where a row lacks the key. With the parameter, other keys of the body are
  // ignored.
  const names = columns ? split(columns).map(unquote) : [...new Set(rows.flatMap((row) => Object.keys(row)))]
  for (const name of names) columnType(table, name)
  return names
}

function insertSql(statement: Statement, table: Table, write: Write): string {
  const columns = writtenColumns(table, write)
  const names = columns.map(quoted).join(', ')
  const into = `insert into ${quoted(table.name)} as t0`
  // The body `{}` names no columns, and an empty column list is not valid SQL.
  if (!names) return `${into} default values`
  // `json_populate_recordset` needs a list, so a single object is wrapped in one.
  const rows = statement.bind(JSON.stringify(Array.isArray(write.body) ? write.body : [write.body]), 'json')
  // The null record only lends its column types. Columns that are not listed stay out of the
  // insert and get their defaults.
  const insert = `${into} (${names}) select ${names} from json_populate_recordset(null::${quoted(table.name)}, ${rows})`
  if (!write.conflict) return insert
  const keys = write.conflict.columns ? split(write.conflict.columns).map(unquote) : table.primaryKey
  for (const key of keys) columnType(table, key)
  // `excluded` is PostgreSQL's name for the row that could not be inserted.
  const changes = columns.map((column) => `${quoted(column)} = excluded.${quoted(column)}`).join(', ')
  // With `do nothing`, skipped rows are also missing from the returned rows.
  return `${insert} on conflict (${keys.map(quoted).join(', ')}) do ${write.conflict.merge ? `update set ${changes}` : 'nothing'}`
}

function changeSql(statement: Statement, table: Table, write: Write, level: Level): string {
  // As in the hosted backend: a forgotten filter would change all rows.
  if (!level.conditions.length) {
    throw restError(400, '21000', `${write.method === 'DELETE' ? 'DELETE' : 'UPDATE'} requires a WHERE clause`)
  }
  // The statements below ignore the limit and would change all matching rows.
  if (level.limit !== undefined || level.offset) throw bodyError(`A write to ${table.name} cannot be limited`)
  if (write.method === 'DELETE') return `delete from ${quoted(table.name)} t0${whereSql(statement, table, 't0', level)}`
  const columns = writtenColumns(table, write).map(quoted)
  // `update` needs at least one assignment, so the body `{}` is refused here.
  if (!columns.length) throw bodyError(`There is nothing to change in ${table.name}`)
  const given = statement.bind(JSON.stringify(write.body), 'json')
  // `given` is one row made from the body, and its values go to each row that matches the filters.
  // Since it has the same column names as the table, both sides need their aliases.
  const changes = columns.map((column) => `${column} = given.${column}`).join(', ')
  const from = `json_populate_record(null::${quoted(table.name)}, ${given}) given`
  return `update ${quoted(table.name)} t0 set ${changes} from ${from}${whereSql(statement, table, 't0', level)}`
}

/** The filters of `level` select the rows to change. Its other parts apply to the returned rows. */
export function writeQuery(catalogue: Catalogue, name: string, level: Level, write: Write): Query {
  const statement = new Statement(catalogue)
  const table = tableOf(catalogue, name)
  const change =
    write.method === 'POST' ? insertSql(statement, table, write) : changeSql(statement, table, write, level)
  // The bare change returns no row, which `run` in `index.ts` replaces by an empty result.
  if (!write.returning) return { text: change, values: statement.values }
  // The filters have done their work in the change. Applied again, they would test the new values:
  // after setting `status` to `closed` where it was `open`, the changed row would no longer match
  // and would be missing from the response.
  const rows = selectSql(statement, table, 't0', 'changed', { ...level, conditions: [] })
  return { text: `with changed as (${change} returning t0.*) ${listOf(rows)}`, values: statement.values }
}

/**
 * Overloads are told apart by argument names. With a required `a` and an optional `b`, the keys
 * `a` or `a, b` match, but `b` alone or `a, c` do not. The first match in the catalogue is taken.
 */
function findProcedure({ procedures }: Catalogue, name: string, given: string[]): Procedure {
  const found = procedures.find(
    ({ name: own, parameters }) =>
      own === name &&
      given.every((key) => parameters.some((argument) => argument.name === key)) &&
      parameters.every((argument) => argument.optional || given.includes(argument.name)),
  )
  if (found) return found
  throw restError(
    404,
    'PGRST202',
    `Could not find the function public.${name}(${given.join(', ')}) in the schema cache`,
  )
}

/** `isSingle`: the procedure returns one value, not a list. `isVoid`: it returns nothing. */
export function procedureQuery(
  catalogue: Catalogue,
  name: string,
  body: unknown,
  level: Level,
): Query & { isSingle: boolean; isVoid: boolean } {
  if (!isObject(body)) throw bodyError(`The arguments of ${name} must be a JSON object`)
  const procedure = findProcedure(catalogue, name, Object.keys(body))
  const statement = new Statement(catalogue)
  // An omitted argument stays out of the call, so its default in the database applies. An explicit
  // null is passed on as null.
  const parameters = procedure.parameters.filter((argument) => argument.name in body)
  const types = parameters.map((argument) => `${quoted(argument.name)} ${argument.type}`).join(', ')
  // Without arguments this is empty, as a record without columns would not be valid SQL.
  const given = types && `json_to_record(${statement.bind(JSON.stringify(body), 'json')}) as given(${types}), `
  const passed = parameters.map((argument) => `${quoted(argument.name)} => given.${quoted(argument.name)}`).join(', ')
  // For one integer argument the result looks like `json_to_record(...) as given("a" integer),
  // "f"("a" => given."a") called`. A function in `from` may refer to items before it, so `given`
  // must come first.
  const call = `${given}${quoted(procedure.name)}(${passed}) called`
  const isSingle = !procedure.returnsSet
  const isVoid = procedure.returns === 'void'
  const table = procedure.table ? catalogue.tables.get(procedure.table) : undefined
  // Rows of a known table can be filtered, sorted and embedded like the table itself. For other
  // results `level` has no effect.
  const rows = table
    ? selectSql(statement, table, 't0', `(select called.* from ${call})`, level)
    : `select to_json(called) as row from ${call}`
  // A single value keeps its own JSON form, without a list around it. If it is null, the body is
  // null and the route has to write `null`.
  const text = isSingle ? `select row::text as body, 1 as count from (${rows}) rows` : listOf(rows)
  return { text, values: statement.values, isSingle, isVoid }
}
