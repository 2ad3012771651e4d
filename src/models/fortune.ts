import { int, list, record, text, type RecordOf } from '#/core/record'
import { ArtistModel } from '#/models/artist'

export const MonthlyFortuneModel = record('MonthlyFortuneModel', {
  month: int,
  honor: text,
  career: text,
  health: text,
  summary: text,
})
export type MonthlyFortuneModel = RecordOf<typeof MonthlyFortuneModel>

export const AspectModel = record('AspectModel', {
  honor: text,
  career: text,
  health: text,
  finances: text,
  relationships: text,
})
export type AspectModel = RecordOf<typeof AspectModel>

export const LuckyModel = record('LuckyModel', {
  days: list(text),
  colors: list(text),
  numbers: list(int),
  directions: list(text),
})
export type LuckyModel = RecordOf<typeof LuckyModel>

/** An artist's year. */
export const FortuneModel = record('FortuneModel', {
  id: text,
  year: int,
  artistId: int,
  artist: ArtistModel,
  overallLuck: text,
  monthlyFortunes: list(MonthlyFortuneModel),
  aspects: AspectModel,
  lucky: LuckyModel,
  advice: list(text),
})
export type FortuneModel = RecordOf<typeof FortuneModel>
