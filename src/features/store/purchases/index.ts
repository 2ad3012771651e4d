/*
 * Wires the platform's billing, the analytics report and the result display into one purchases
 * object for the app. The currency resolver is installed only when provideCurrencies is called; it
 * looks a product id up among the fetched store products and answers null without a match.
 */
import { setCurrencyResolver } from '#/analytics/outbox/find-currency'
import { queryClient } from '#/backend/query-client'
import { billing } from '#/platform/billing'

import { findStoreProduct, storeProductsProvider } from '../products/store-products'
import { showPurchaseResult } from '../show-purchase-result'
import { createPurchases } from './purchases'
import { reportPurchase } from './report-purchase'

export const purchases = createPurchases({
  billing,
  report: reportPurchase,
  showResult: (result, isEventPromised) => void showPurchaseResult(result, isEventPromised),
})

/** Lets analytics find the currency of purchases that were reported without one. */
export function provideCurrencies(): void {
  setCurrencyResolver(async (id) => {
    const products = await queryClient.fetchQuery(storeProductsProvider)
    return findStoreProduct(id, products)?.currencyCode ?? null
  })
}
