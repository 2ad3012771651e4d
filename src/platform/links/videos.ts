import { logger } from '#/core/logger'
import { isNative } from '#/platform/runtime'

import { openUrlExternally } from '.'

/** Opens a place of the video service in its own application, which only a phone has, else on its web page. */
async function open(place: string): Promise<void> {
  const services = [...(isNative() ? ['vnd.youtube://'] : []), 'https://www.youtube.com/']
  for (const service of services) {
    if (await openUrlExternally(service + place).catch(() => false)) return
  }
  logger.error(`${place} could not be opened at the video service`)
}

export const openVideo = (videoId: string) => open(`watch?v=${encodeURIComponent(videoId)}`)
/** A channel by its id, or by the handle that people know it by. */
export const openVideoChannel = (channel: string) =>
  open(channel.startsWith('@') ? channel : `channel/${encodeURIComponent(channel)}`)
