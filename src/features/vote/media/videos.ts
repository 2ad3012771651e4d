/*
 * Selects the videos that are not deleted and turns their rows into models, adding the channel and
 * the address of the preview picture.
 */
import type { PostgrestClient } from '@supabase/postgrest-js'

import { VideoInfo } from '#/models/video'
import { Environment } from '#/platform/environment'

/** All videos are in one channel. */
const channel = { channel_title: 'Quorvi TV', channel_id: '@quorvi', channel_thumbnail: './app_icon_128.png' }

export const selectVideos = (db: PostgrestClient) => db.from('media').select('*').is('deleted_at', null)

interface VideoRow {
  readonly video_id: string | number | null
  readonly video_url: string | null
}

export function readVideo(row: VideoRow): VideoInfo {
  const videoId = String(row.video_id ?? '')
  // Later entries win: the fixed channel and the cleaned values replace columns of the same name
  // in the row.
  return VideoInfo.fromJson({
    ...row,
    ...channel,
    video_id: videoId,
    video_url: row.video_url ?? '',
    thumbnail_url: `${Environment.videoPictures}/vi/${encodeURIComponent(videoId)}/maxresdefault.jpg`,
  })
}
