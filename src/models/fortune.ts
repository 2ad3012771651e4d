import { nestedRows } from '#/backend/parse-rows'
import { int, record, text, withDefault, type RecordOf } from '#/core/record'
import { ArtistModel } from '#/models/artist'

/** A part of a year may have nothing to say. */
const words = withDefault(text, '')

export const MonthlyFortuneModel = record('MonthlyFortuneModel', {
  month: int,
  honor: words,
  career: words,
  health: words,
  summary: words,
})
export type MonthlyFortuneModel = RecordOf<typeof MonthlyFortuneModel>

export const AspectModel = record('AspectModel', {
  honor: words,
  career: words,
  health: words,
  finances: words,
  relationships: words,
})
export type AspectModel = RecordOf<typeof AspectModel>

export const LuckyModel = record('LuckyModel', {
  days: withDefault(nestedRows(text), []),
  colors: withDefault(nestedRows(text), []),
  numbers: withDefault(nestedRows(int), []),
  directions: withDefault(nestedRows(text), []),
})
export type LuckyModel = RecordOf<typeof LuckyModel>

/** An artist's year. */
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
