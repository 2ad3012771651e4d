import { nullIfInvalid, nestedRows } from '#/backend/parse-rows'
import { int, json, nullable, record, text, type RecordOf } from '#/core/record'

/** A prize of a vote. `location` and `sizeGuide` hold what the reward dialog shows, by language. */
export const RewardModel = record('RewardModel', {
  id: int,
  title: nullable(json),
  thumbnail: nullable(text),
  overviewImages: nullable(nestedRows(text)),
  location: nullIfInvalid(json),
  sizeGuide: nullIfInvalid(json),
  sizeGuideImages: nullable(nestedRows(text)),
})
export type RewardModel = RecordOf<typeof RewardModel>
