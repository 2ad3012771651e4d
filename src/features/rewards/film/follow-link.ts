import { logAdCtaClick, type FreeChargeAdGa4Context } from '#/analytics/ad-analytics'
import { openUrlExternally } from '#/platform/links'

import { reportMoreClick, type ShortFilm } from './short-film'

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
export function filmLink(film: ShortFilm, ad: FreeChargeAdGa4Context): (address: string) => Promise<void> {
  let isLogged = false
  let isKnown = false
  return async (address) => {
    if (!(await openUrlExternally(address))) return
    if (!isLogged) void logAdCtaClick(ad, classifyCtaDestination(address))
    isLogged = true
    if (!isKnown) void reportMoreClick(film).then((answer) => (isKnown = answer))
  }
}
