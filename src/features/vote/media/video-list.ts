/*
 * Provides the videos as an infinite list of ten per page, with the highest id first.
 */
import { query } from '#/backend'
import { infiniteList, selectPage, parsePage, type Cursor } from '#/backend/pagination'
import { TWO_MINUTES } from '#/backend/query-client'

import { selectVideos, readVideo } from './videos'

async function fetchVideos(after: Cursor | null) {
  // Ids are unique, so the cursor needs no second column to separate equal rows.
  const request = { order: { column: 'id', ascending: false }, after, size: 10 }
  return parsePage(await query((db) => selectPage(selectVideos(db), request)), request, readVideo)
}

export const mediaListProvider = { ...infiniteList(['mediaListProvider'], fetchVideos), gcTime: TWO_MINUTES }
