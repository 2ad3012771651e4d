import { logger } from '#/core/logger'
import { list, mismatch, type Field } from '#/core/record'

/** Reads each of the rows that came; one that cannot be read is left out and does not take the others with it. */
export const readEach = <Json, Row>(rows: readonly Json[], read: (row: Json) => Row): Row[] =>
  rows.flatMap((row) => {
    try {
      return [read(row)]
    } catch (error) {
      logger.error('A row cannot be read and is left out', error)
      return []
    }
  })

/** A list that leaves out what cannot be read. */
export const readableList = <Row>(row: Field<Row>): Field<readonly Row[]> => ({
  ...list(row),
  fromJson(json) {
    if (!Array.isArray(json)) throw mismatch('a list', json)
    return readEach(json, row.fromJson)
  },
})
