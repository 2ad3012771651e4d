// Tolerant parsing: an invalid row is reported and skipped, the rest of the list stays.
import { list, mismatch, nullable, type Field } from '#/core/record'
import { errorReporter } from '#/platform/error-reporter'

declare const unparsed: unique symbol

/**
 * Rows of a response, not yet parsed. Only this file can access them: parsed anywhere else, one invalid row could break
 * the whole list.
 */
export interface RawRows<Json> {
  readonly length: number
  readonly [unparsed]: Json
}

/** Parses the valid rows. Reports only the first error: the others mostly have the same cause. */
function parseEach<Json, Row>(rows: readonly Json[], read: (row: Json) => Row) {
  const parsed: Row[] = []
  const errors: unknown[] = []
  for (const row of rows) {
    try {
      parsed.push(read(row))
    } catch (error) {
      errors.push(error)
    }
  }
  if (errors.length > 0) void errorReporter.captureException(errors[0])
  return { parsed, errors }
}

const arrayOf = <Json>(rows: RawRows<Json> | readonly Json[]) => rows as readonly Json[]

/** Parses the rows and skips invalid ones. Throws if all of them are invalid. */
export function parseRows<Json, Row>(rows: RawRows<Json> | readonly Json[], read: (row: Json) => Row): Row[] {
  const { parsed, errors } = parseEach(arrayOf(rows), read)
  if (errors.length > 0 && parsed.length === 0) throw errors[0]
  return parsed
}

/** Like `parseRows`, but returns an empty list if all rows are invalid. */
export const parseValidRows = <Json, Row>(rows: RawRows<Json> | readonly Json[], read: (row: Json) => Row): Row[] =>
  parseEach(arrayOf(rows), read).parsed

/** For the cursor of the next page, which works even if the last row is invalid. */
export const lastRow = <Json>(rows: RawRows<Json>): Json | undefined => arrayOf(rows).at(-1)

/** The field for rows that are embedded in another one. Invalid ones are skipped, and the outer row stays valid. */
export const nestedRows = <Row>(row: Field<Row>): Field<readonly Row[]> => ({
  ...list(row),
  fromJson(json) {
    if (!Array.isArray(json)) throw mismatch('a list', json)
    return parseValidRows(json, row.fromJson)
  },
})

/** A field that is null if its value is invalid. The error is reported, and the row stays valid. */
export const nullIfInvalid = <Value>(field: Field<Value>): Field<Value | null> => ({
  ...nullable(field),
  fromJson: (json) => parseValidRows([json], nullable(field).fromJson)[0] ?? null,
})
