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

/** Returns the type of website for analytics. Null if the URL has no host. */
export function classifyCtaDestination(url: string): string | null {
  const [, host] = /^\s*[a-z][\w+.-]*:\/\/([^/?#\s]+)/i.exec(url) ?? []
  if (!host) return null
  const match = Object.entries(destinations).find(([, names]) =>
    names.some((name) => host.toLowerCase().includes(name)),
  )
  return match?.[0] ?? 'web'
}

/** Returns a function that opens the advertiser's link. It reports only the first click of an ad. */
export function ctaLink(ad: ShortformAd, context: FreeChargeAdGa4Context): (url: string) => Promise<void> {
  let isLogged = false
  let isReported = Promise.resolve(false)
  return async (url) => {
    // Before the link opens: some phones start no requests while another application is in front.
    isReported = isReported.then((isDone) => isDone || reportMoreClick(ad))
    if (!(await openUrlExternally(url)) || isLogged) return
    isLogged = true
    void logAdCtaClick(context, classifyCtaDestination(url))
  }
}
