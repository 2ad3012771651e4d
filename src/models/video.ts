import { dateTime, int, json, nullable, record, text, type RecordOf } from '#/core/record'

/** A video of the media list. The thumbnail and the channel are not columns: `features/vote/media` adds them. */
export const VideoInfo = record('VideoInfo', {
  id: int,
  videoId: text,
  videoUrl: text,
  title: json,
  thumbnailUrl: text,
  createdAt: nullable(dateTime),
  channelTitle: text,
  channelId: text,
  channelThumbnail: text,
})
export type VideoInfo = RecordOf<typeof VideoInfo>
