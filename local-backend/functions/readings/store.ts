import type { Database } from '../../server/database'
import { readingIn } from './texts'

/** Stores a reading in one language, under the language code that the application requested. */
export const storeReading = (database: Database, id: string, language: string, score: number) => {
  const { score_title, goonghap_summary, details, tips } = readingIn(language, score)
  return database.rows(
    `insert into goonghap_results_i18n (goonghap_id, language, score, score_title, goonghap_summary, details, tips)
    values ($1, $2, $3, $4, $5, $6, $7) on conflict do nothing`,
    [id, language, score, score_title, goonghap_summary, details, tips],
  )
}
