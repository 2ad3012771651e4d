/*
 * Loads the six videos with the highest ids, newest id first, and parses them with `readVideo`.
 * The query options give every reader the same cache entry, which is dropped two minutes after its
 * last use.
 */
import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { TWO_MINUTES } from '#/backend/query-client'

import { selectVideos, readVideo } from '../media/videos'

async function fetchLatestVideos() {
  const rows = await query((db) => selectVideos(db).order('id', { ascending: false }).limit(6))
  return parseRows(rows, readVideo)
}

export const asyncLatestMediaProvider = queryOptions({
  queryKey: ['asyncLatestMediaProvider'],
  queryFn: fetchLatestVideos,
  gcTime: TWO_MINUTES,
})
