import { setCurrencyResolver } from '#/analytics/outbox/find-currency'
import { queryClient } from '#/backend/query-client'
import { billing } from '#/platform/billing'

import { findStoreProduct, storeProductsProvider } from '../products/store-products'
import { showPurchaseOutcome } from '../show-purchase-outcome'
import { createPurchaseService } from './purchase-service'
import { reportPurchase } from './report-purchase'

/** The owner of this application's purchases. */
export const purchases = createPurchaseService({
  billing,
  report: reportPurchase,
  showOutcome: (outcome, isEventPromised) => void showPurchaseOutcome(outcome, isEventPromised),
})

/** The reports of purchases that came without a currency ask here. */
export function answerForCurrencies(): void {
  setCurrencyResolver(async (id) => {
    const products = await queryClient.fetchQuery(storeProductsProvider)
    return findStoreProduct(id, products)?.currencyCode ?? null
  })
}
