/*
 * Requests a short film and opens its full-screen page without waiting for the answer: the page
 * gets the film as a promise in `coming`. Neither the film nor the page is awaited, so the
 * returned promise settles right away.
 */
import type { FreeChargeAdGa4Context } from '#/analytics/ad-analytics'
import { fullScreenPage, show } from '#/navigation'

import { issueFilm, type ShortFilm } from './short-film'

export interface ShortFilmProps {
  readonly coming: Promise<ShortFilm>
  readonly ad: FreeChargeAdGa4Context
}

export const adShortformFullscreenPage = fullScreenPage<ShortFilmProps>('AdShortformFullscreenPage', () =>
  import('./AdShortformFullscreenPage').then((module) => module.AdShortformFullscreenPage),
)

/** Opens at once and says itself that it loads. */
export async function showShortFilm(_signal: AbortSignal, ad: FreeChargeAdGa4Context): Promise<void> {
  void show(adShortformFullscreenPage({ coming: issueFilm(), ad }))
}
