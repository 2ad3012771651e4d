import { logger } from '#/core/logger'

/** By then the first screen has had the phone for itself. */
const DELAY = 3_000

/** Takes care of what an earlier run has left open, and of what the phone's store tells from now on. */
export function launchPurchases(): void {
  setTimeout(() => {
    Promise.all([import('./purchases'), import('./products/store-products')])
      .then(([, { preloadProducts }]) => preloadProducts())
      .catch((error: unknown) => logger.error('Purchases are not taken care of', error))
  }, DELAY)
}
