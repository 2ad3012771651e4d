import { queryOptions } from '@tanstack/react-query'

import { KEPT_FOR_A_VISIT } from '#/backend/query-client'

import { fetchVideos } from '../media/videos'

/** The six newest videos. */
export const asyncLatestMediaProvider = queryOptions({
  queryKey: ['asyncLatestMediaProvider'],
  queryFn: async () => (await fetchVideos(6)).rows,
  gcTime: KEPT_FOR_A_VISIT,
})
