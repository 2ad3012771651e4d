import type { Database } from '../../server/database'
import { readingIn } from './words'

/** Writes a reading down in one language, under the very name that was asked for. */
export const storeReading = (database: Database, id: string, language: string, score: number) => {
  const { score_title, goonghap_summary, details, tips } = readingIn(language, score)
  return database.rows(
    `insert into goonghap_results_i18n (goonghap_id, language, score, score_title, goonghap_summary, details, tips)
    values ($1, $2, $3, $4, $5, $6, $7) on conflict do nothing`,
    [id, language, score, score_title, goonghap_summary, details, tips],
  )
}
