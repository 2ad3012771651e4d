import { later } from '#/core/later'
import { hasStore } from '#/platform/billing'

/** Starts finishing purchases, also those that an earlier run of the app has left open. */
export function launchPurchases(): void {
  if (!hasStore()) return
  later(async () => {
    const [{ preloadProducts }, { provideCurrencies, purchases }] = await Promise.all([
      import('./products/store-products'),
      import('./purchases'),
    ])
    provideCurrencies()
    purchases.start()
    await preloadProducts()
  })
}
