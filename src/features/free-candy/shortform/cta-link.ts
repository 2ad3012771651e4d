import { logAdCtaClick, type FreeChargeAdGa4Context } from '#/analytics/ad-analytics'
import { openUrlExternally } from '#/platform/links'

import { reportMoreClick, type ShortformAd } from './shortform-ad'

const destinations = {
  youtube: ['youtube.', 'youtu.be'],
  instagram: ['instagram.'],
  tiktok: ['tiktok.'],
  twitter: ['twitter.', 'x.com'],
  store: ['apps.apple.com', 'play.google.com'],
}

/** What kind of place an address leads to; nothing for one without a host. */
export function classifyCtaDestination(address: string): string | null {
  const [, host] = /^\s*[a-z][\w+.-]*:\/\/([^/?#\s]+)/i.exec(address) ?? []
  if (!host) return null
  const known = Object.entries(destinations).find(([, names]) =>
    names.some((name) => host.toLowerCase().includes(name)),
  )
  return known?.[0] ?? 'web'
}

/** Follows the link of a film, as often as the person likes; that they did is told once. */
export function ctaLink(film: ShortformAd, ad: FreeChargeAdGa4Context): (address: string) => Promise<void> {
  let isLogged = false
  let isKnown = Promise.resolve(false)
  return async (address) => {
    // Some phones let nothing begin once another application is in front.
    isKnown = isKnown.then((isTold) => isTold || reportMoreClick(film))
    if (!(await openUrlExternally(address)) || isLogged) return
    isLogged = true
    void logAdCtaClick(ad, classifyCtaDestination(address))
  }
}
