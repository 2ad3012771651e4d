/*
 * Turns the parsed filters of a request into an SQL `where` clause and the list of values for its
 * placeholders. whereSql handles one Level: conditionSql recurses through groups down to single
 * comparisons, and existsSql calls whereSql again for an embedded table, so nested embeds become
 * nested subqueries. They share one Statement, which numbers placeholders and aliases in the order
 * of the calls. Column names are checked against the catalogue, while compared values go through
 * `bind`.
 */
import type { Catalogue, Table } from './catalogue'
import { split, unquote, type Comparison, type Condition, type Field, type Level } from './grammar'
import { findRelation, quoted, type Relation } from './relations'
import { restError } from './rest-error'

/** Collects the parameters of an SQL statement. Text of a request must never become part of the SQL itself. */
export class Statement {
  /**
   * The entry at index n belongs to placeholder n + 1, so entries may only be appended.
   */
  readonly values: string[] = []
  #aliases = 0

  constructor(readonly catalogue: Catalogue) {}

  /** Adds a parameter and returns its placeholder. */
  bind(text: string, type: string): string {
    // Pushing first makes the length the 1-based number: the first call with `int` returns
    // `$1::int`. The type becomes part of the SQL as it is, so it must come from the catalogue or
    // a literal.
    this.values.push(text)
    return `$${this.values.length}::${type}`
  }

  /** Returns an unused table alias. */
  newAlias(): string {
    this.#aliases += 1
    return `t${this.#aliases}`
  }
}

export function tableOf({ tables }: Catalogue, name: string): Table {
  const table = tables.get(name)
  if (table) return table
  throw restError(404, 'PGRST205', `Could not find the table 'public.${name}' in the schema cache`)
}

export function columnType(table: Table, name: string): string {
  // A plain lookup of `constructor` would find a member of Object.prototype and accept a column
  // that the table lacks.
  if (Object.hasOwn(table.columns, name)) return table.columns[name]!
  throw restError(400, '42703', `column ${table.name}.${name} does not exist`)
}

export function relationOf(statement: Statement, table: Table, embed: { target: string; hints: readonly string[] }) {
  const relation = findRelation(statement.catalogue, table, embed.target, embed.hints)
  if (relation) return relation
  const target = [embed.target, ...embed.hints].join('!')
  const message = `Could not find a relationship between '${table.name}' and '${target}' in the schema cache`
  throw restError(400, 'PGRST200', message)
}

export function fieldSql(statement: Statement, table: Table, name: string, field: Field) {
  const type = columnType(table, field.column)
  const steps = field.path.map((key, at) => {
    // Only the last step may yield text, because the next arrow needs JSON on its left.
    const arrow = field.asText && at === field.path.length - 1 ? '->>' : '->'
    // A whole number is bound as `int` to pick an array element, and -1 is the last one; other
    // keys are looked up as text.
    return `${arrow} ${statement.bind(key, /^-?\d+$/.test(key) ? 'int' : 'text')}`
  })
  const sql = [`${name}.${quoted(field.column)}`, ...steps].join(' ')
  if (!steps.length) return { sql, type }
  // The type tells the caller how to cast the compared value. The parentheses make the path one
  // operand, whatever operator follows.
  return { sql: `(${sql})`, type: field.asText ? 'text' : 'jsonb' }
}

const operators = new Map([
  ['eq', '='],
  ['neq', '<>'],
  ['gt', '>'],
  ['gte', '>='],
  ['lt', '<'],
  ['lte', '<='],
  ['like', 'like'],
  ['ilike', 'ilike'],
  ['match', '~'],
  ['imatch', '~*'],
  ['isdistinct', 'is distinct from'],
  ['cs', '@>'],
  ['cd', '<@'],
  ['ov', '&&'],
])
/**
 * `is` takes keywords, not parameters, so the word goes into the SQL itself and must be one of
 * these.
 */
const states = new Set(['null', 'true', 'false', 'unknown'])

function comparisonSql(statement: Statement, table: Table, name: string, condition: Comparison): string {
  const { field, operator, value } = condition
  const { sql, type } = fieldSql(statement, table, name, field)
  if (operator === 'is') {
    const state = value.toLowerCase()
    if (states.has(state)) return `${sql} is ${state}`
    throw restError(
      400,
      'PGRST100',
      `"is" compares ${field.column} with null, true, false or unknown, not with "${value}"`,
    )
  }
  if (operator === 'in') {
    if (!/^\(.*\)$/s.test(value))
      throw restError(400, 'PGRST100', `"in" needs a list in parentheses for ${field.column}: "${value}"`)
    // `(1,"a,b")` gives two parameters, `1` and `a,b`. For `()` the array is empty and matches no
    // row; the cast after it gives it a type.
    const items = split(value.slice(1, -1)).map((item) => statement.bind(unquote(item), type))
    return `${sql} = any(array[${items.join(', ')}]::${type}[])`
  }
  const sqlOperator = operators.get(operator)
  if (!sqlOperator) throw restError(400, 'PGRST100', `Unknown filter "${operator}" on ${field.column}`)
  // `*` is the wildcard in requests: `foo*` is bound as `foo%`. The suffix test covers `like` and
  // `ilike`.
  if (sqlOperator.endsWith('like')) return `${sql} ${sqlOperator} ${statement.bind(value.replaceAll('*', '%'), 'text')}`
  return `${sql} ${sqlOperator} ${statement.bind(value, type)}`
}

function conditionSql(statement: Statement, table: Table, name: string, level: Level, condition: Condition): string {
  const not = condition.not ? 'not ' : ''
  if ('conditions' in condition) {
    const parts = condition.conditions.map((part) => conditionSql(statement, table, name, level, part))
    // The parentheses keep `and` and `or` of different groups apart. An empty group would give
    // `()`, which is no valid SQL; parseGroup rejects it.
    return `${not}(${parts.join(condition.every ? ' and ' : ' or ')})`
  }
  const { column, path } = condition.field
  // The key of an embed takes precedence over a column of that name here: `author=is.null` becomes
  // `not exists (...)`, and `author=not.is.null` becomes `exists (...)`. With another operator or
  // a JSON path, the name is treated as a column.
  const embed = path.length ? undefined : level.embeds.find(({ key }) => key === column)
  if (embed && condition.operator === 'is' && condition.value === 'null') {
    return `${condition.not ? '' : 'not '}${existsSql(statement, relationOf(statement, table, embed), name, embed.level)}`
  }
  return `${not}(${comparisonSql(statement, table, name, condition)})`
}

/** Whether an embed has a row that matches its own filters. */
function existsSql(statement: Statement, relation: Relation, name: string, level: Level): string {
  const inner = statement.newAlias()
  // The join condition ties the subquery to the current outer row, so the new alias must differ
  // from `name`.
  const where = whereSql(statement, relation.table, inner, level, relation.on(name, inner))
  return `exists (select from ${relation.from(name)} ${inner}${where})`
}

/** The `where` clause of a level: its filters, its `!inner` embeds and, for an embed, the join condition. */
export function whereSql(statement: Statement, table: Table, name: string, level: Level, joined?: string): string {
  const parts = [
    ...(joined ? [joined] : []),
    ...level.conditions.map((condition) => conditionSql(statement, table, name, level, condition)),
    ...level.embeds
      .filter(({ inner }) => inner)
      .map((embed) => existsSql(statement, relationOf(statement, table, embed), name, embed.level)),
  ]
  // The leading space lets callers append the result directly; without parts nothing is added.
  return parts.length ? ` where ${parts.join(' and ')}` : ''
}
