import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { Environment } from '#/platform/environment'
import { onAppUrlOpen } from '#/platform/links'
import { readBranchLink } from '#/platform/links/short-links'

import { handleDeepLink } from './deep-link'
import { isExternalLink } from './open-link'

/** Milliseconds between two questions. Whoever has waited longer is about something else. */
const pauses = [1_000, 4_000]

/** What people share are short links, which do not say themselves where they lead. Networks are often bad at first. */
async function resolveShortLink(address: string): Promise<string> {
  // So the link service opens the application where short links do not: it names the tap, and not the link.
  if (/^quorvi:\/*open\b/.test(address)) throw new Error('Nobody says where the link leads')
  if (!isExternalLink(address, Environment.appLinkPrefix)) return address
  for (const milliseconds of pauses) {
    try {
      return await readBranchLink(address)
    } catch (error) {
      logger.warning(`Where ${address} leads is asked again`, error)
      await pause(milliseconds)
    }
  }
  return readBranchLink(address)
}

async function follow(address: string, onLost: () => void): Promise<void> {
  try {
    handleDeepLink(await resolveShortLink(address))
  } catch (error) {
    logger.error(`The link ${address} could not be followed`, error)
    onLost()
  }
}

/**
 * From now on a link that somebody taps outside of the application leads to its page, also the one that started it.
 * `onLost` tells them when it is not known where that is.
 */
export const handleAppLinks = (onLost: () => void): Promise<void> =>
  onAppUrlOpen((address) => void follow(address, onLost))
