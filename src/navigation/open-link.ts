import { websiteHost } from '#/core/url'
import { Environment } from '#/platform/environment'
import { openUrlExternally } from '#/platform/links'

import { handleDeepLink } from './deep-link'

/** Whether another app has to open the link: a browser, an app store or a mail app. */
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

/** Opens the link of a banner or a notification. Resolves to whether it is a page of the app. */
export async function openLink(link: string): Promise<boolean> {
  const isExternal =
    isExternalLink(link, Environment.appLinkPrefix) && (await openUrlExternally(link).catch(() => false))
  if (!isExternal) handleDeepLink(link)
  return !isExternal
}
