import { dateTime, int, json, nullable, record, text, type RecordOf } from '#/core/record'

/** A video of the media list; whoever lists them adds the thumbnail and the channel. */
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
