import { queryClient } from '#/backend/query-client'
import { guardWithdrawnUser, isLoggedIn, showRequireLoginDialog } from '#/features/account'
import { askPaymentBadgePromotion } from '#/features/campaigns'
import { walletSummaryProvider } from '#/features/wallet'
import { show } from '#/navigation'
import type { StoreProduct } from '#/platform/billing'

import { purchaseConfirmDialog } from './dialogs'
import type { Product } from './products/products'
import { purchases } from './purchases'
import { showPurchaseOutcome } from './show-purchase-outcome'

/** From the tap on a price to the word about what became of it. */
export async function buyProduct(product: Product, storeProduct: StoreProduct): Promise<void> {
  if (!isLoggedIn()) return showRequireLoginDialog()
  let isEventPromised = false

  async function confirm(): Promise<boolean> {
    const [hasWithdrawn, promotion] = await Promise.all([guardWithdrawnUser(), askPaymentBadgePromotion()])
    if (hasWithdrawn) return false
    isEventPromised = promotion !== null
    const wallet = queryClient.getQueryData(walletSummaryProvider().queryKey)
    return (await show(purchaseConfirmDialog({ product, price: storeProduct.price, promotion, wallet }))) === true
  }

  await showPurchaseOutcome(await purchases.buy(storeProduct, confirm), isEventPromised)
}
