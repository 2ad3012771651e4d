/*
 * Compiles a parsed request into one SQL query whose rows are finished JSON objects, so the
 * database does the nesting. `selectSql` asks `pairsOf` for keys and expressions, and `pairsOf`
 * calls `selectSql` again for an embed, joined to the alias of the outer row. The recursion shares
 * one `Statement`, which hands out the aliases and takes the bound values, so parts built with
 * different statements must not be mixed.
 */
import type { Table } from './catalogue'
import { fieldSql, relationOf, whereSql, type Statement } from './conditions'
import type { Embed, Level, Order } from './grammar'
import { quoted } from './relations'
import { restError } from './rest-error'

/** The limit of the hosted backend, also for embedded rows. */
const MAX_ROWS = 1_000

/**
 * The key is raw text and must be bound before it enters the SQL. The second part is an SQL
 * expression already.
 */
type Pair = readonly [key: string, sql: string]

/** `...embed(fields)` adds the fields of the embedded row to the row itself. */
function spreadPairs(statement: Statement, table: Table, name: string, embed: Embed): Pair[] {
  // Each field becomes a scalar subquery, which fails in PostgreSQL if it yields several rows.
  // Hence only a relation to one row can be spread.
  const relation = relationOf(statement, table, embed)
  if (!relation.toOne) {
    throw restError(400, 'PGRST119', `'${table.name}' has many '${embed.key}', so they cannot be spread`)
  }
  const inner = statement.newAlias()
  const where = whereSql(statement, relation.table, inner, embed.level, relation.on(name, inner))
  const from = ` from ${relation.from(name)} ${inner}${where}`
  return pairsOf(statement, relation.table, inner, embed.level).map(([key, sql]) => [key, `(select ${sql}${from})`])
}

function pairsOf(statement: Statement, table: Table, name: string, level: Level): Pair[] {
  const fields = level.fields.flatMap(({ alias, field }): Pair[] => {
    // The columns come from the catalogue, because the keys must be known when the SQL is built.
    if (field.column === '*') return Object.keys(table.columns).map((column) => [column, `${name}.${quoted(column)}`])
    // The key is the alias, else the last step of the path, else the column: the path `a`, `b`
    // gives the key `b`.
    return [[alias ?? field.path.at(-1) ?? field.column, fieldSql(statement, table, name, field).sql]]
  })
  const embeds = level.embeds.flatMap((embed): Pair[] => {
    if (embed.spread) return spreadPairs(statement, table, name, embed)
    const relation = relationOf(statement, table, embed)
    const inner = statement.newAlias()
    const joined = relation.on(name, inner)
    const rows = selectSql(statement, relation.table, inner, relation.from(name), embed.level, joined)
    // Without a match, an embed of one row is null, while an embed of many is `[]`, as `json_agg`
    // over no rows would give null.
    return [[embed.key, relation.toOne ? `(${rows})` : `(select coalesce(json_agg(row), '[]') from (${rows}) rows)`]]
  })
  return [...fields, ...embeds]
}

function orderSql(statement: Statement, table: Table, name: string, level: Level, order: Order): string {
  const direction = `${order.descending ? ' desc' : ''}${order.nulls ? ` nulls ${order.nulls}` : ''}`
  if (!order.embed) return fieldSql(statement, table, name, order.field).sql + direction
  // The name can be the key of a selected embed, whose hints then apply, or else a relationship
  // that is not selected.
  const embed = level.embeds.find(({ key }) => key === order.embed) ?? { target: order.embed, hints: [] }
  const relation = relationOf(statement, table, embed)
  const inner = statement.newAlias()
  const { sql } = fieldSql(statement, relation.table, inner, order.field)
  // `limit 1` keeps the subquery scalar when the relation has many rows.
  return `(select ${sql} from ${relation.from(name)} ${inner} where ${relation.on(name, inner)} limit 1)${direction}`
}

/** Selects one column, `row`: the requested JSON object. `joined` is the join condition of an embed. */
export function selectSql(
  statement: Statement,
  table: Table,
  name: string,
  from: string,
  level: Level,
  joined?: string,
): string {
  // Keys can be aliases from the request, so they are parameters too.
  const pairs = pairsOf(statement, table, name, level).map(([key, sql]) => `${statement.bind(key, 'text')}, ${sql}`)
  const where = whereSql(statement, table, name, level, joined)
  const order = level.order.map((one) => orderSql(statement, table, name, level, one)).join(', ')
  // A request can lower the limit but not raise it: 20 stays 20, while 5000 or no limit gives
  // 1000.
  const limit = ` limit ${statement.bind(String(Math.min(level.limit ?? MAX_ROWS, MAX_ROWS)), 'bigint')}`
  const offset = level.offset === undefined ? '' : ` offset ${statement.bind(String(level.offset), 'bigint')}`
  const sorted = order && ` order by ${order}`
  return `select json_build_object(${pairs.join(', ')}) as row from ${from} ${name}${where}${sorted}${limit}${offset}`
}
