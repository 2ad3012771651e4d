/*
 * Parses a reading and its results in several languages. A problem in one language's result is
 * logged and costs only that result where possible, so the reading itself can still be shown. The
 * results arrive in two shapes, which `parseLocalizedResults` turns into one map by language.
 */
import { nullIfInvalid, nestedRows } from '#/backend/parse-rows'
import { isJsonObject, type JsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import {
  bool,
  dateTime,
  enumeration,
  int,
  mapOf,
  nullable,
  record,
  required,
  text,
  withDefault,
  type Field,
  type RecordOf,
} from '#/core/record'
import { ArtistModel } from '#/models/artist'

export const GoonghapStatus = enumeration(['pending', 'completed', 'error', 'input'])
export type GoonghapStatus = RecordOf<typeof GoonghapStatus>

const GoonghapDetails = record('Details', {
  style: record('StyleDetails', { idolStyle: text, userStyle: text, coupleStyle: text }),
  activities: record('ActivitiesDetails', { recommended: nestedRows(text), description: text }),
})
export type GoonghapDetails = RecordOf<typeof GoonghapDetails>

/**
 * Apart from `language`, each field has a fallback, so a result with nothing but its language
 * still parses, with a score of 0 and empty texts.
 */
export const LocalizedGoonghap = record('LocalizedGoonghap', {
  language: text,
  score: withDefault(int, 0),
  scoreTitle: withDefault(text, ''),
  goonghapSummary: withDefault(text, ''),
  details: nullIfInvalid(GoonghapDetails),
  tips: withDefault(nestedRows(text), []),
})
export type LocalizedGoonghap = RecordOf<typeof LocalizedGoonghap>

/** Parses the results by language, from an object or from rows. Invalid ones are skipped. */
function parseLocalizedResults(json: unknown): Readonly<Record<string, LocalizedGoonghap>> | null {
  const results: Record<string, LocalizedGoonghap> = {}
  // Catches errors per result. If a language occurs twice, the later valid result wins, and a
  // later invalid one leaves the earlier in place.
  const parse = (language: string, result: JsonObject) => {
    try {
      results[language] = LocalizedGoonghap.fromJson(result)
    } catch (error) {
      logger.debug(`Error parsing localized result for ${language}: ${String(error)}`, result)
    }
  }
  if (Array.isArray(json)) {
    for (const row of json.filter(isJsonObject)) {
      const language = row.language ?? null
      // A row without a language cannot be filed in the map, so only that row is skipped.
      if (language === null) continue
      if (typeof language !== 'string') {
        logger.debug('Error parsing i18n results: a language is not a text')
        // Unlike a missing language, one of the wrong type discards everything, including the rows
        // already parsed.
        return null
      }
      parse(language, row)
    }
  } else if (isJsonObject(json)) {
    for (const [language, result] of Object.entries(json)) if (isJsonObject(result)) parse(language, result)
  }
  // Null stands for "no usable result", whether the input was missing, empty or wholly invalid, so
  // callers need not test for an empty map.
  return Object.keys(results).length > 0 ? results : null
}

/**
 * `fromJson` must come after the spread to replace the strict parser. `toJson` and `equals` stay
 * those of the map, so results read from rows are written back as a map.
 */
const localizedResults: Field<Readonly<Record<string, LocalizedGoonghap>> | null> = {
  ...nullable(mapOf(LocalizedGoonghap)),
  key: 'i18n',
  fromJson: parseLocalizedResults,
}

/** A reading: how well the user and an artist match. Its result is missing while the status is "pending". */
export const GoonghapModel = record('GoonghapModel', {
  id: withDefault(text, ''),
  userId: text,
  artist: ArtistModel,
  birthDate: required(dateTime, { key: 'user_birth_date' }),
  birthTime: nullable(text, { key: 'user_birth_time' }),
  status: withDefault(GoonghapStatus, 'pending'),
  gender: nullable(text),
  errorMessage: nullable(text),
  isLoading: nullable(bool),
  score: nullable(int),
  goonghapSummary: nullable(text),
  details: nullable(GoonghapDetails),
  tips: nullable(nestedRows(text)),
  createdAt: nullable(dateTime),
  completedAt: nullable(dateTime),
  localizedResults,
  isAds: nullable(bool),
  isPaid: nullable(bool),
})
export type GoonghapModel = RecordOf<typeof GoonghapModel>
