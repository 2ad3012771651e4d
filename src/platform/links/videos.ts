import { logger } from '#/core/logger'
import { isNative } from '#/platform/runtime'

import { openUrlExternally } from '.'

/** Plays a video in its own application, which only a phone has, else on its web page. */
export async function openVideo(videoId: string): Promise<void> {
  const video = `watch?v=${encodeURIComponent(videoId)}`
  const places = [...(isNative() ? ['vnd.youtube://'] : []), 'https://www.youtube.com/']
  for (const place of places) {
    if (await openUrlExternally(place + video).catch(() => false)) return
  }
  logger.error(`The video ${videoId} could not be opened`)
}
