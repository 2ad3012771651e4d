/*
 * Loads a user's readings from the database in pages, each continuing after the cursor of the one
 * before.
 */
import { query } from '#/backend'
import { infiniteList, selectPage, parsePage, type Cursor } from '#/backend/pagination'
import { GoonghapModel } from '#/models/goonghap'

import { columns } from '../readings'

const PAGE = 10
/**
 * Embeds the translated results of each reading as `i18n`, so that a row can show its score
 * without a further request.
 */
const listColumns = `${columns},i18n:goonghap_results_i18n(language,score,score_title,goonghap_summary)` as const

async function fetchPage(userId: string, artistId: number | null, after: Cursor | null) {
  // Used both to select and to parse the page, so that order and size agree in the two steps.
  const request = { order: { column: 'created_at', ascending: false }, after, size: PAGE }
  const rows = await query((db) => {
    const readings = db.from('goonghap_results').select(listColumns).eq('user_id', userId)
    return selectPage(artistId === null ? readings : readings.eq('artist_id', artistId), request)
  })
  return parsePage(rows, request, GoonghapModel.fromJson)
}

/** The newest first. If `artistId` is null, the readings with all artists. */
export const goonghapListProvider = (userId: string | null, artistId: number | null) =>
  infiniteList(['goonghapListProvider', userId, artistId], (after) =>
    userId === null ? { rows: [], next: null } : fetchPage(userId, artistId, after),
  )
