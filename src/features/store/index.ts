import { later } from '#/core/later'
import { hasStore } from '#/platform/billing'

/** Takes care of what an earlier run has left open, and of what the phone's store tells from now on. */
export function launchPurchases(): void {
  if (!hasStore()) return
  later(async () => {
    const [{ preloadProducts }, { answerForCurrencies, purchases }] = await Promise.all([
      import('./products/store-products'),
      import('./purchases'),
    ])
    answerForCurrencies()
    purchases.start()
    await preloadProducts()
  })
}
