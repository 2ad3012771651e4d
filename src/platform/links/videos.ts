import { logger } from '#/core/logger'
import { isNative } from '#/platform/runtime'

import { openUrlExternally } from '.'

/** Opens a path of the video service in its app, or on its website if that fails or there is no app. */
async function open(path: string): Promise<void> {
  const services = [...(isNative() ? ['vnd.youtube://'] : []), 'https://www.youtube.com/']
  for (const service of services) {
    if (await openUrlExternally(service + path).catch(() => false)) return
  }
  logger.error(`Opening ${path} at the video service failed`)
}

export const openVideo = (videoId: string) => open(`watch?v=${encodeURIComponent(videoId)}`)
/** `channel` is an id, or a handle that begins with "@". */
export const openVideoChannel = (channel: string) =>
  open(channel.startsWith('@') ? channel : `channel/${encodeURIComponent(channel)}`)
