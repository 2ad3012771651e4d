import { infiniteQueryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { rowsOf } from '#/backend/pages'
import { readEach } from '#/backend/read-each'
import { VideoInfo } from '#/models/video'
import { Environment } from '#/platform/environment'

const PAGE = 10

/** All of our videos lie in one channel. */
const channel = { channel_title: 'Quorvi TV', channel_id: '@quorvi', channel_thumbnail: './app_icon_128.png' }

/** The newest videos, or those that are older than the one with the id `before`. */
export async function fetchVideos(count: number, before: number | null = null) {
  const rows = await query((db) => {
    const videos = db.from('media').select('*').is('deleted_at', null).order('id', { ascending: false }).limit(count)
    return before === null ? videos : videos.lt('id', before)
  })
  const videos = readEach(rows, (row) => {
    const videoId = String(row.video_id ?? '')
    return VideoInfo.fromJson({
      ...row,
      ...channel,
      video_id: videoId,
      video_url: row.video_url ?? '',
      thumbnail_url: `${Environment.text('videos.picture_host')}/vi/${encodeURIComponent(videoId)}/maxresdefault.jpg`,
    })
  })
  return { rows: videos, next: rows.length < count ? null : (rows.at(-1)?.id as number) }
}

/** Every video, the newest first; a page begins after the last one seen, so that new videos move nothing. */
export const mediaListProvider = infiniteQueryOptions({
  queryKey: ['mediaListProvider'],
  queryFn: ({ pageParam }) => fetchVideos(PAGE, pageParam),
  initialPageParam: null as number | null,
  getNextPageParam: ({ next }) => next,
  select: rowsOf,
})
