import { dateTime, int, mapOf, nullable, record, text, type RecordOf } from '#/core/record'

/** A notice over the home, by language. */
export const Popup = record('Popup', {
  id: int,
  title: mapOf(text),
  content: mapOf(text),
  image: nullable(mapOf(text)),
  platform: nullable(text),
  createdAt: nullable(dateTime),
  updatedAt: nullable(dateTime),
  deletedAt: nullable(dateTime),
  startAt: nullable(dateTime),
  stopAt: nullable(dateTime),
})
export type Popup = RecordOf<typeof Popup>
