import type { FreeChargeAdGa4Context } from '#/analytics/ad-analytics'
import { fullScreenPage, show } from '#/navigation'

import { issueShortformAd, type ShortformAd } from './shortform-ad'

export interface ShortformAdProps {
  readonly coming: Promise<ShortformAd>
  readonly ad: FreeChargeAdGa4Context
}

export const adShortformFullscreenPage = fullScreenPage<ShortformAdProps>('AdShortformFullscreenPage', () =>
  import('./AdShortformFullscreenPage').then((module) => module.AdShortformFullscreenPage),
)

/** Opens at once and says itself that it loads. */
export async function showShortformAd(_signal: AbortSignal, ad: FreeChargeAdGa4Context): Promise<void> {
  void show(adShortformFullscreenPage({ coming: issueShortformAd(), ad }))
}
