import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { Environment } from '#/platform/environment'
import { onAppUrlOpen } from '#/platform/links'
import { readBranchLink } from '#/platform/links/short-links'

import { handleDeepLink } from './deep-link'
import { isExternalLink } from './open-link'

/** In milliseconds, between the attempts. After that the user has moved on. */
const retryDelays = [1_000, 4_000]

/** Shared links are short links. Retries, because the network is often bad right after a start. */
async function resolveShortLink(url: string): Promise<string> {
  // The link service opens this URL if short links do not open the app. It has the id of the tap, but not the link.
  if (/^quorvi:\/*open\b/.test(url)) throw new Error('The URL does not contain the link')
  if (!isExternalLink(url, Environment.appLinkPrefix)) return url
  for (const milliseconds of retryDelays) {
    try {
      return await readBranchLink(url)
    } catch (error) {
      logger.warning(`Resolving ${url} failed, retrying`, error)
      await pause(milliseconds)
    }
  }
  return readBranchLink(url)
}

async function follow(url: string, onFailed: () => void): Promise<void> {
  try {
    handleDeepLink(await resolveShortLink(url))
  } catch (error) {
    logger.error(`Opening the link ${url} failed`, error)
    onFailed()
  }
}

/**
 * Starts listening for links that open the app, including the one that started it. Calls `onFailed` if the target cannot be
 * resolved.
 */
export const handleAppLinks = (onFailed: () => void): Promise<void> => onAppUrlOpen((url) => void follow(url, onFailed))
