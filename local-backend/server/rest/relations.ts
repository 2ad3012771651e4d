import { Failure } from '../failure'
import type { Catalogue, ForeignKey, Table } from './catalogue'

/** How rows of one table find their rows in another. */
export interface Relation {
  readonly table: Table
  readonly toOne: boolean
  /** Where the rows come from, given the name that the row here bears in the statement. */
  from(here: string): string
  /** The condition between the two, given the names that they bear in the statement. */
  on(here: string, there: string): string
}

export const quoted = (name: string) => `"${name.replaceAll('"', '""')}"`

const equal = (left: string, leftNames: readonly string[], right: string, rightNames: readonly string[]) =>
  leftNames.map((name, at) => `${left}.${quoted(name)} = ${right}.${quoted(rightNames[at]!)}`).join(' and ')

const holds = (columns: readonly string[], wanted: readonly string[]) => wanted.every((name) => columns.includes(name))

/** Two foreign keys of a table whose primary key is made of both. */
function acrossTables({ tables, foreignKeys }: Catalogue, here: Table, target: string, hints: readonly string[]) {
  return foreignKeys.flatMap((near) => {
    const middle = tables.get(near.from)
    if (near.to !== here.name || !middle || middle.reads.length || hints.some((hint) => hint !== middle.name)) return []
    return foreignKeys
      .filter((far) => far !== near && far.from === middle.name && far.to === target && far.name !== near.name)
      .filter((far) => holds(middle.primaryKey, [...near.columns, ...far.columns]))
      .map((far) => ({ near, far, middle }))
  })
}

const fromTable = (table: Table) => ({ table, from: () => quoted(table.name) })

/** A function that takes a row from here and returns rows of a table; it goes before any key of that name. */
function computed({ tables, procedures }: Catalogue, here: Table, target: string): Relation | undefined {
  const found = procedures.find(
    ({ name, takes, table }) => name === target && table && takes.length === 1 && takes[0]!.type === here.name,
  )
  if (!found) return undefined
  const from = (row: string) => `${quoted(found.name)}(row(${row}.*)::${quoted(here.name)})`
  return { table: tables.get(found.table!)!, toOne: found.returnsOne, from, on: () => 'true' }
}

/** A function of that name, a foreign key from here, else one to here, else a table between the two. */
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
    throw new Failure(300, { code: 'PGRST201', message, details: null, hint })
  }

  const own = computed(catalogue, here, target)
  if (own) return own
  // A view stands beside its table with the same key; the table itself is meant unless the view is named.
  const isMeant = (table: string) => table === target || !tables.get(table)?.reads.length
  const from = only(
    foreignKeys.filter((key) => key.from === here.name && fits(key, key.to) && isMeant(key.to)),
    (key) => key.name,
  )
  if (from) {
    const on = (near: string, far: string) => equal(far, from.targets, near, from.columns)
    return { ...fromTable(tables.get(from.to)!), toOne: true, on }
  }
  const to = only(
    foreignKeys.filter((key) => key.to === here.name && fits(key, key.from) && isMeant(key.from)),
    (key) => key.name,
  )
  if (to) {
    const table = tables.get(to.from)!
    const on = (near: string, far: string) => equal(far, to.columns, near, to.targets)
    return { ...fromTable(table), toOne: table.unique.some((columns) => holds(to.columns, columns)), on }
  }
  const across = only(acrossTables(catalogue, here, target, hints), ({ middle }) => middle.name)
  if (!across) return undefined
  const { near, far, middle } = across
  const on = (left: string, right: string) =>
    `exists (select from ${quoted(middle.name)} middle where ${equal('middle', near.columns, left, near.targets)}` +
    ` and ${equal('middle', far.columns, right, far.targets)})`
  return { ...fromTable(tables.get(target)!), toOne: false, on }
}
