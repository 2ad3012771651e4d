import { localDate, type DateTime } from '#/core/date-time'
import { bool, dateTime, int, json, nullable, record, text, type RecordOf } from '#/core/record'

export const ArtistGroupModel = record('ArtistGroupModel', {
  id: int,
  name: json,
  image: nullable(text),
})
export type ArtistGroupModel = RecordOf<typeof ArtistGroupModel>

export const ArtistModel = record('ArtistModel', {
  id: int,
  name: json,
  yy: nullable(int),
  mm: nullable(int),
  dd: nullable(int),
  birthDateRaw: nullable(dateTime, { key: 'birth_date' }),
  gender: nullable(text),
  artistGroup: nullable(ArtistGroupModel),
  image: nullable(text),
  createdAt: nullable(dateTime),
  updatedAt: nullable(dateTime),
  deletedAt: nullable(dateTime),
  // Not a column: queries that also fetch the user's bookmarks add it to the row.
  isBookmarked: nullable(bool, { key: 'isBookmarked' }),
})
export type ArtistModel = RecordOf<typeof ArtistModel>

/** Older rows have the birth date in three columns. */
export function artistBirthDate({ birthDateRaw, yy, mm, dd }: ArtistModel): DateTime | null {
  if (birthDateRaw) return birthDateRaw
  if (yy === null || mm === null || dd === null) return null
  const date = localDate(yy, mm, dd)
  return Number.isNaN(date.micros) ? null : date
}
