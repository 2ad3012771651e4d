/*
 * Parses an artist's yearly fortune from nested parts: months, aspects and lucky things. `record`
 * receives the part models as values while the module loads, so each must be defined above
 * `FortuneModel`. Gaps inside a part are filled with empty values, whereas the fields of the
 * fortune itself have no defaults.
 */
import { nestedRows } from '#/backend/parse-rows'
import { int, record, text, withDefault, type RecordOf } from '#/core/record'
import { ArtistModel } from '#/models/artist'

/** The backend omits texts for some parts of a year. */
const optionalText = withDefault(text, '')

export const MonthlyFortuneModel = record('MonthlyFortuneModel', {
  month: int,
  honor: optionalText,
  career: optionalText,
  health: optionalText,
  summary: optionalText,
})
export type MonthlyFortuneModel = RecordOf<typeof MonthlyFortuneModel>

export const AspectModel = record('AspectModel', {
  honor: optionalText,
  career: optionalText,
  health: optionalText,
  finances: optionalText,
  relationships: optionalText,
})
export type AspectModel = RecordOf<typeof AspectModel>

/**
 * A missing list becomes an empty one, so code that shows these can loop over them without a null
 * check.
 */
export const LuckyModel = record('LuckyModel', {
  days: withDefault(nestedRows(text), []),
  colors: withDefault(nestedRows(text), []),
  numbers: withDefault(nestedRows(int), []),
  directions: withDefault(nestedRows(text), []),
})
export type LuckyModel = RecordOf<typeof LuckyModel>

/** An artist's fortune for one year. */
export const FortuneModel = record('FortuneModel', {
  id: text,
  year: int,
  artistId: int,
  artist: ArtistModel,
  overallLuck: text,
  monthlyFortunes: nestedRows(MonthlyFortuneModel),
  aspects: AspectModel,
  lucky: LuckyModel,
  advice: nestedRows(text),
})
export type FortuneModel = RecordOf<typeof FortuneModel>
