import { query } from '#/backend'
import { listInPages, onePage, readPage, type RowPlace } from '#/backend/pages'
import { GoonghapModel } from '#/models/goonghap'

import { columns } from '../readings'

const PAGE = 10
const listed = `${columns},i18n:goonghap_results_i18n(language,score,score_title,goonghap_summary)` as const

async function fetchPage(userId: string, artistId: number | null, after: RowPlace | null) {
  const wish = { order: { column: 'created_at', ascending: false }, after, size: PAGE }
  const rows = await query((db) => {
    const readings = db.from('goonghap_results').select(listed).eq('user_id', userId)
    return onePage(artistId === null ? readings : readings.eq('artist_id', artistId), wish)
  })
  return readPage(rows, wish, GoonghapModel.fromJson)
}

/** A person's readings, the newest first; of one artist when there is one. */
export const goonghapListProvider = (userId: string | null, artistId: number | null) =>
  listInPages(['goonghapListProvider', userId, artistId], (after) =>
    userId === null ? { rows: [], next: null } : fetchPage(userId, artistId, after),
  )
