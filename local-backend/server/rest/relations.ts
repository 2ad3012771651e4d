// Resource embedding, as in `select=title,artist(name)`: finds the relationship between two tables and its SQL join.

import type { Catalogue, ForeignKey, Table } from './catalogue'
import { restError } from './rest-error'

/** How a row is joined with the rows of another table. */
export interface Relation {
  readonly table: Table
  readonly toOne: boolean
  /** SQL for the `from` clause: the other table, or the function that returns its rows. `here` is this table's alias. */
  from(here: string): string
  /** SQL for the join condition. Takes the aliases of this table and the other. */
  on(here: string, there: string): string
}

export const quoted = (name: string) => `"${name.replaceAll('"', '""')}"`

const equal = (left: string, leftNames: readonly string[], right: string, rightNames: readonly string[]) =>
  leftNames.map((name, at) => `${left}.${quoted(name)} = ${right}.${quoted(rightNames[at]!)}`).join(' and ')

const includesAll = (columns: readonly string[], names: readonly string[]) =>
  names.every((name) => columns.includes(name))

/** Finds many-to-many relationships: a join table has a foreign key to each side, and both are in its primary key. */
function throughJoinTable({ tables, foreignKeys }: Catalogue, here: Table, target: string, hints: readonly string[]) {
  return foreignKeys.flatMap((near) => {
    const middle = tables.get(near.from)
    if (near.to !== here.name || !middle || middle.reads.length || hints.some((hint) => hint !== middle.name)) return []
    return foreignKeys
      .filter((far) => far !== near && far.from === middle.name && far.to === target && far.name !== near.name)
      .filter((far) => includesAll(middle.primaryKey, [...near.columns, ...far.columns]))
      .map((far) => ({ near, far, middle }))
  })
}

const fromTable = (table: Table) => ({ table, from: () => quoted(table.name) })

/** Finds a computed relationship: a function that takes a row of this table and returns rows of another. */
function computedRelation({ tables, procedures }: Catalogue, here: Table, target: string): Relation | undefined {
  const found = procedures.find(
    ({ name, parameters, table }) =>
      name === target && table && parameters.length === 1 && parameters[0]!.type === here.name,
  )
  if (!found) return undefined
  const from = (row: string) => `${quoted(found.name)}(row(${row}.*)::${quoted(here.name)})`
  return { table: tables.get(found.table!)!, toOne: found.returnsOne, from, on: () => 'true' }
}

/**
 * Finds the relationship for an embed. `target` is the name of a table, a function, a foreign key or its column, and
 * `hints` follow it after "!". Looks for a computed relationship first, then for a foreign key of this table, a foreign key
 * to this table and a join table. Throws if several of one kind match.
 */
export function findRelation(
  catalogue: Catalogue,
  here: Table,
  target: string,
  hints: readonly string[],
): Relation | undefined {
  const { tables, foreignKeys } = catalogue
  const named = (key: ForeignKey, name: string) =>
    key.name === name || (key.columns.length === 1 && key.columns[0] === name)
  const fits = (key: ForeignKey, table: string) =>
    (table === target || named(key, target)) && hints.every((hint) => named(key, hint))
  const only = <T>(found: T[], names: (one: T) => string): T | undefined => {
    if (found.length < 2) return found[0]
    const hint = `Add one of these to the embed: ${found.map((one) => `${target}!${names(one)}`).join(', ')}`
    const message = `More than one relationship was found for '${here.name}' and '${target}'`
    throw restError(300, 'PGRST201', message, null, hint)
  }

  const computed = computedRelation(catalogue, here, target)
  if (computed) return computed
  // The catalogue repeats the foreign keys of a table for its views. So a view only matches by its own name: otherwise an
  // embed by the name of a key would find the table and the view.
  const isCandidate = (table: string) => table === target || !tables.get(table)?.reads.length
  const from = only(
    foreignKeys.filter((key) => key.from === here.name && fits(key, key.to) && isCandidate(key.to)),
    (key) => key.name,
  )
  if (from) {
    const on = (near: string, far: string) => equal(far, from.targets, near, from.columns)
    return { ...fromTable(tables.get(from.to)!), toOne: true, on }
  }
  const to = only(
    foreignKeys.filter((key) => key.to === here.name && fits(key, key.from) && isCandidate(key.from)),
    (key) => key.name,
  )
  if (to) {
    const table = tables.get(to.from)!
    const on = (near: string, far: string) => equal(far, to.columns, near, to.targets)
    return { ...fromTable(table), toOne: table.unique.some((columns) => includesAll(to.columns, columns)), on }
  }
  const across = only(throughJoinTable(catalogue, here, target, hints), ({ middle }) => middle.name)
  if (!across) return undefined
  const { near, far, middle } = across
  const on = (left: string, right: string) =>
    `exists (select from ${quoted(middle.name)} middle where ${equal('middle', near.columns, left, near.targets)}` +
    ` and ${equal('middle', far.columns, right, far.targets)})`
  return { ...fromTable(tables.get(target)!), toOne: false, on }
}
