import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'
import { onOpened } from '#/platform/links'
import { readBranchLink } from '#/platform/links/short-links'

import { whenPagesAreShown } from './back'
import { handleDeepLink } from './deep-link'
import { leadsOutside } from './open-link'

/** What people share are short links, which do not say themselves where they lead. */
async function follow(address: string): Promise<void> {
  try {
    const isShort = leadsOutside(address, Environment.appLinkPrefix)
    const link = isShort ? await readBranchLink(address) : address
    whenPagesAreShown(() => handleDeepLink(link))
  } catch (error) {
    logger.error(`The link ${address} could not be followed`, error)
  }
}

/** From now on a link that somebody taps outside of the application leads to its page, also the one that started it. */
export const followOpenedLinks = (): Promise<void> => onOpened((address) => void follow(address))
