import { logger } from '#/core/logger'

/** A share never fails for want of a short link: the long one leads to the same place. */
export async function shortLinkOr(longLink: string, shorten: () => Promise<string>): Promise<string> {
  try {
    return await shorten()
  } catch (error) {
    logger.warning(`No short link for ${longLink}`, error)
    return longLink
  }
}
