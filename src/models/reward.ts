import { readableOrNull, rowsInside } from '#/backend/read-each'
import { int, json, nullable, record, text, type RecordOf } from '#/core/record'

/** A prize of a vote. `location` and `sizeGuide` hold what the reward dialog shows, by language. */
export const RewardModel = record('RewardModel', {
  id: int,
  title: nullable(json),
  thumbnail: nullable(text),
  overviewImages: nullable(rowsInside(text)),
  location: readableOrNull(json),
  sizeGuide: readableOrNull(json),
  sizeGuideImages: nullable(rowsInside(text)),
})
export type RewardModel = RecordOf<typeof RewardModel>
