import { Failure } from '../failure'
import type { Catalogue, Table } from './catalogue'
import { split, unquote, type Comparison, type Condition, type Field, type Level } from './grammar'
import { findRelation, quoted, type Relation } from './relations'

/** What a statement under construction carries along: values travel beside it, never inside it. */
export class Statement {
  readonly values: string[] = []
  #names = 0

  constructor(readonly catalogue: Catalogue) {}

  value(text: string, type: string): string {
    this.values.push(text)
    return `$${this.values.length}::${type}`
  }

  /** A fresh name for a table of the statement. */
  name(): string {
    this.#names += 1
    return `t${this.#names}`
  }
}

const refuse = (code: string, message: string) => new Failure(400, { code, message, details: null, hint: null })

export function tableOf({ tables }: Catalogue, name: string): Table {
  const table = tables.get(name)
  if (table) return table
  const message = `Could not find the table 'public.${name}' in the schema cache`
  throw new Failure(404, { code: 'PGRST205', message, details: null, hint: null })
}

export function columnType(table: Table, name: string): string {
  if (Object.hasOwn(table.columns, name)) return table.columns[name]!
  throw refuse('42703', `column ${table.name}.${name} does not exist`)
}

export function relationOf(statement: Statement, table: Table, embed: { target: string; hints: readonly string[] }) {
  const relation = findRelation(statement.catalogue, table, embed.target, embed.hints)
  if (relation) return relation
  const wanted = [embed.target, ...embed.hints].join('!')
  throw refuse('PGRST200', `Could not find a relationship between '${table.name}' and '${wanted}' in the schema cache`)
}

export function fieldSql(statement: Statement, table: Table, name: string, field: Field) {
  const type = columnType(table, field.column)
  const steps = field.path.map((key, at) => {
    const arrow = field.asText && at === field.path.length - 1 ? '->>' : '->'
    return `${arrow} ${statement.value(key, /^-?\d+$/.test(key) ? 'int' : 'text')}`
  })
  const sql = [`${name}.${quoted(field.column)}`, ...steps].join(' ')
  if (!steps.length) return { sql, type }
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
const states = new Set(['null', 'true', 'false', 'unknown'])

function comparisonSql(statement: Statement, table: Table, name: string, condition: Comparison): string {
  const { field, operator, value } = condition
  const { sql, type } = fieldSql(statement, table, name, field)
  if (operator === 'is') {
    const state = [...states].find((known) => known === value.toLowerCase())
    if (state) return `${sql} is ${state}`
    throw refuse('PGRST100', `"is" compares ${field.column} with null, true, false or unknown, not with "${value}"`)
  }
  if (operator === 'in') {
    if (!/^\(.*\)$/s.test(value))
      throw refuse('PGRST100', `"in" needs a list in brackets for ${field.column}: "${value}"`)
    const items = split(value.slice(1, -1)).map((item) => statement.value(unquote(item), type))
    return `${sql} = any(array[${items.join(', ')}]::${type}[])`
  }
  const sign = operators.get(operator)
  if (!sign) throw refuse('PGRST100', `Unknown filter "${operator}" on ${field.column}`)
  if (sign.endsWith('like')) return `${sql} ${sign} ${statement.value(value.replaceAll('*', '%'), 'text')}`
  return `${sql} ${sign} ${statement.value(value, type)}`
}

function conditionSql(statement: Statement, table: Table, name: string, level: Level, condition: Condition): string {
  const not = condition.not ? 'not ' : ''
  if ('conditions' in condition) {
    const parts = condition.conditions.map((part) => conditionSql(statement, table, name, level, part))
    return `${not}(${parts.join(condition.every ? ' and ' : ' or ')})`
  }
  const { column, path } = condition.field
  const embed = path.length ? undefined : level.embeds.find(({ key }) => key === column)
  if (embed && condition.operator === 'is' && condition.value === 'null') {
    return `${condition.not ? '' : 'not '}${existsSql(statement, relationOf(statement, table, embed), name, embed.level)}`
  }
  return `${not}(${comparisonSql(statement, table, name, condition)})`
}

/** True when an embed has a row that its own filters let through. */
function existsSql(statement: Statement, relation: Relation, name: string, level: Level): string {
  const inner = statement.name()
  const where = whereSql(statement, relation.table, inner, level, relation.on(name, inner))
  return `exists (select from ${relation.from(name)} ${inner}${where})`
}

/** Everything that decides whether a row belongs to the answer, its `!inner` embeds included. */
export function whereSql(statement: Statement, table: Table, name: string, level: Level, joined?: string): string {
  const parts = [
    ...(joined ? [joined] : []),
    ...level.conditions.map((condition) => conditionSql(statement, table, name, level, condition)),
    ...level.embeds
      .filter(({ inner }) => inner)
      .map((embed) => existsSql(statement, relationOf(statement, table, embed), name, embed.level)),
  ]
  return parts.length ? ` where ${parts.join(' and ')}` : ''
}
