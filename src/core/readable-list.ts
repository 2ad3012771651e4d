import { logger } from '#/core/logger'
import { list, mismatch, nullable, type Field } from '#/core/record'

/** A value that counts as absent where it cannot be read. */
export const readable = <Value>(field: Field<Value>): Field<Value | null> => ({
  ...nullable(field),
  fromJson(json) {
    try {
      return nullable(field).fromJson(json)
    } catch (error) {
      logger.error('Something cannot be read and is left out', error)
      return null
    }
  },
})

/** A list that leaves out what cannot be read. */
export const readableList = <Row>(row: Field<Row>): Field<readonly Row[]> => ({
  ...list(row),
  fromJson(json) {
    if (!Array.isArray(json)) throw mismatch('a list', json)
    return json.map(readable(row).fromJson).filter((value) => value !== null)
  },
})
