import { query } from '#/backend'
import { listInPages, onePage, readPage, type RowPlace } from '#/backend/pages'
import { KEPT_FOR_A_VISIT } from '#/backend/query-client'
import { VideoInfo } from '#/models/video'
import { Environment } from '#/platform/environment'

const PAGE = 10

/** All of our videos lie in one channel. */
const channel = { channel_title: 'Quorvi TV', channel_id: '@quorvi', channel_thumbnail: './app_icon_128.png' }

/** The newest videos, or those that follow. */
export async function fetchVideos(size: number, after: RowPlace | null = null) {
  const wish = { order: { column: 'id', ascending: false }, after, size }
  const rows = await query((db) => onePage(db.from('media').select('*').is('deleted_at', null), wish))
  return readPage(rows, wish, (row) => {
    const videoId = String(row.video_id ?? '')
    return VideoInfo.fromJson({
      ...row,
      ...channel,
      video_id: videoId,
      video_url: row.video_url ?? '',
      thumbnail_url: `${Environment.text('videos.picture_host')}/vi/${encodeURIComponent(videoId)}/maxresdefault.jpg`,
    })
  })
}

/** Every video, the newest first. */
export const mediaListProvider = {
  ...listInPages(['mediaListProvider'], (after) => fetchVideos(PAGE, after)),
  gcTime: KEPT_FOR_A_VISIT,
}
