import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { KEPT_FOR_A_VISIT } from '#/backend/query-client'
import { VideoInfo } from '#/models/video'

async function fetchLatestMedia(): Promise<readonly VideoInfo[]> {
  const rows = await query((db) =>
    db.from('media').select('*').is('deleted_at', null).order('id', { ascending: false }).limit(6),
  )
  return rows.map((row) =>
    VideoInfo.fromJson({
      ...row,
      video_id: row.video_id ?? '',
      video_url: row.video_url ?? '',
      thumbnail_url: `https://img.youtube.com/vi/${row.video_id ?? ''}/maxresdefault.jpg`,
      channel_title: '',
      channel_id: '',
      channel_thumbnail: '',
    }),
  )
}

/** The six newest videos. */
export const asyncLatestMediaProvider = queryOptions({
  queryKey: ['asyncLatestMediaProvider'],
  queryFn: fetchLatestMedia,
  gcTime: KEPT_FOR_A_VISIT,
})
