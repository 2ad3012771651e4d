import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { KEPT_FOR_A_VISIT } from '#/backend/query-client'
import { readEach } from '#/backend/read-each'

import { presentVideos, readVideo } from '../media/videos'

async function fetchLatestVideos() {
  const rows = await query((db) => presentVideos(db).order('id', { ascending: false }).limit(6))
  return readEach(rows, readVideo)
}

/** The six newest videos. */
export const asyncLatestMediaProvider = queryOptions({
  queryKey: ['asyncLatestMediaProvider'],
  queryFn: fetchLatestVideos,
  gcTime: KEPT_FOR_A_VISIT,
})
