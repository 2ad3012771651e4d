import { websiteHost } from '#/core/url'
import { Environment } from '#/platform/environment'
import { openUrlExternally } from '#/platform/links'

import { handleDeepLink } from './deep-link'

/** Whether a link is for the browser, a store or the mail program, and not for the application's own router. */
export function isExternalLink(link: string, appLinkPrefix: string): boolean {
  try {
    const { protocol, hostname } = new URL(link)
    if (!/^https?:$/.test(protocol)) return protocol !== 'quorvi:'
    const own = new URL(appLinkPrefix).hostname
    return hostname !== own && hostname !== websiteHost(own)
  } catch {
    return false
  }
}

/** Follows what operators have put behind a banner or a notification; answers whether that is a page of our own. */
export async function openLink(link: string): Promise<boolean> {
  const isOutside =
    isExternalLink(link, Environment.appLinkPrefix) && (await openUrlExternally(link).catch(() => false))
  if (!isOutside) handleDeepLink(link)
  return !isOutside
}
