import { nullIfInvalid } from '#/backend/parse-rows'
import { dateTime, int, json, nullable, record, text, type RecordOf } from '#/core/record'

/** An announcement shown at the start. Its texts and image are by language code. */
export const Popup = record('Popup', {
  id: int,
  title: json,
  content: json,
  image: nullIfInvalid(json),
  platform: nullable(text),
  createdAt: nullable(dateTime),
  updatedAt: nullable(dateTime),
  deletedAt: nullable(dateTime),
  startAt: nullable(dateTime),
  stopAt: nullable(dateTime),
})
export type Popup = RecordOf<typeof Popup>
