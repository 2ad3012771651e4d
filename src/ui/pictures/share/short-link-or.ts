import { logger } from '#/core/logger'

/** Never rejects: without a short link it resolves to the long one, which opens the same page. */
export async function shortLinkOr(longLink: string, shorten: () => Promise<string>): Promise<string> {
  try {
    return await shorten()
  } catch (error) {
    logger.warning(`Shortening a link failed: ${longLink}`, error)
    return longLink
  }
}
