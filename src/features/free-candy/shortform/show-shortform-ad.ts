/*
 * Opens the ad page while the ad is still being requested, by handing it the unsettled promise
 * instead of a finished ad.
 */
import type { FreeChargeAdGa4Context } from '#/analytics/ad-analytics'
import { fullScreenPage, show } from '#/navigation'

import { issueShortformAd, type ShortformAd } from './shortform-ad'

export interface ShortformAdProps {
  readonly request: Promise<ShortformAd>
  readonly context: FreeChargeAdGa4Context
}

/**
 * The page's module is imported dynamically, so it is not loaded along with the code that offers
 * the ads.
 */
export const adShortformFullscreenPage = fullScreenPage<ShortformAdProps>('AdShortformFullscreenPage', () =>
  import('./AdShortformFullscreenPage').then((module) => module.AdShortformFullscreenPage),
)

/** Opens the page at once. The page shows the loading state and handles errors. */
export async function showShortformAd(_signal: AbortSignal, context: FreeChargeAdGa4Context): Promise<void> {
  void show(adShortformFullscreenPage({ request: issueShortformAd(), context }))
}
