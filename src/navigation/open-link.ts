import { Environment } from '#/platform/environment'
import { openUrlExternally } from '#/platform/links'

import { handleDeepLink } from './deep-link'

/** Whether a link is a web page of somebody else. Everything else is for the application's own router. */
export function leadsOutside(link: string, appLinkPrefix: string): boolean {
  try {
    const { protocol, hostname } = new URL(link)
    const own = new URL(appLinkPrefix).hostname
    return /^https?:$/.test(protocol) && hostname !== own && hostname !== own.replace(/^[^.]+/, 'www')
  } catch {
    return false
  }
}

/** Follows what operators have put behind a banner or a notification; answers whether that is a page of our own. */
export async function openLink(link: string): Promise<boolean> {
  const isOutside = leadsOutside(link, Environment.appLinkPrefix) && (await openUrlExternally(link).catch(() => false))
  if (!isOutside) handleDeepLink(link)
  return !isOutside
}
