import { logger } from '#/core/logger'
import { list, mismatch, type Field } from '#/core/record'

/** A list that leaves out what cannot be read. */
export const readableList = <Row>(row: Field<Row>): Field<readonly Row[]> => ({
  ...list(row),
  fromJson(json) {
    if (!Array.isArray(json)) throw mismatch('a list', json)
    return json.flatMap((value: unknown) => {
      try {
        return [row.fromJson(value)]
      } catch (error) {
        logger.error('Something in a list cannot be read', error)
        return []
      }
    })
  },
})
