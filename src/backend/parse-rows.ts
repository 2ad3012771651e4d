import { list, mismatch, nullable, type Field } from '#/core/record'
import { errorReporter } from '#/platform/error-reporter'

declare const unread: unique symbol

/** Rows as they came from the backend. Only what stands in this file opens them, so that an odd one takes no list with it. */
export interface RawRows<Json> {
  readonly length: number
  readonly [unread]: Json
}

/** What can be read of some rows. The first failure is reported: each of the others says the same of another row. */
function readable<Json, Row>(rows: readonly Json[], read: (row: Json) => Row) {
  const found: Row[] = []
  const failures: unknown[] = []
  for (const row of rows) {
    try {
      found.push(read(row))
    } catch (error) {
      failures.push(error)
    }
  }
  if (failures.length > 0) void errorReporter.captureException(failures[0])
  return { found, failures }
}

const opened = <Json>(rows: RawRows<Json> | readonly Json[]) => rows as readonly Json[]

/** Reads the rows that came. One that cannot be read does not take the others with it; when none can, that is a failure. */
export function parseRows<Json, Row>(rows: RawRows<Json> | readonly Json[], read: (row: Json) => Row): Row[] {
  const { found, failures } = readable(opened(rows), read)
  if (failures.length > 0 && found.length === 0) throw failures[0]
  return found
}

/** As `parseRows`, for rows without which the rest is still worth showing. */
export const parseValidRows = <Json, Row>(rows: RawRows<Json> | readonly Json[], read: (row: Json) => Row): Row[] =>
  readable(opened(rows), read).found

/** The last row as it came, by which a list goes on whether it could be read or not. */
export const lastRow = <Json>(rows: RawRows<Json>): Json | undefined => opened(rows).at(-1)

/** Rows that came inside of another one, which is worth showing without them. */
export const nestedRows = <Row>(row: Field<Row>): Field<readonly Row[]> => ({
  ...list(row),
  fromJson(json) {
    if (!Array.isArray(json)) throw mismatch('a list', json)
    return parseValidRows(json, row.fromJson)
  },
})

/** A value that counts as absent where it cannot be read. */
export const nullIfInvalid = <Value>(field: Field<Value>): Field<Value | null> => ({
  ...nullable(field),
  fromJson: (json) => parseValidRows([json], nullable(field).fromJson)[0] ?? null,
})
