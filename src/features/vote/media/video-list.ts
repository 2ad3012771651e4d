import { query } from '#/backend'
import { listInPages, onePage, readPage, type RowPlace } from '#/backend/pages'
import { KEPT_FOR_A_VISIT } from '#/backend/query-client'

import { presentVideos, readVideo } from './videos'

async function fetchVideos(after: RowPlace | null) {
  const wish = { order: { column: 'id', ascending: false }, after, size: 10 }
  return readPage(await query((db) => onePage(presentVideos(db), wish)), wish, readVideo)
}

/** Every video, the newest first. */
export const mediaListProvider = { ...listInPages(['mediaListProvider'], fetchVideos), gcTime: KEPT_FOR_A_VISIT }
