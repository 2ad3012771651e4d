import { queryClient } from '#/backend/query-client'
import { guardWithdrawnUser, isLoggedIn, showRequireLoginDialog } from '#/features/account'
import { fetchFreshPromotion, isPromotionActive } from '#/features/campaigns'
import { walletSummaryProvider } from '#/features/wallet'
import { show } from '#/navigation'
import type { StoreProduct } from '#/platform/billing'

import { purchaseConfirmDialog } from './dialogs'
import type { Product } from './products/products'
import { fetchFreshProduct } from './products/store-products'
import { purchases } from './purchases'
import { isGranted } from './purchases/purchase'
import type { PurchaseConfirmation } from './purchases/purchases'
import { showPurchaseResult } from './show-purchase-result'

/** The product whose price was tapped last. */
let chosen: string | undefined

/**
 * Handles a tap on a price up to its result. If the user leaves the page or taps another product before they have
 * confirmed, this one asks and shows nothing more.
 */
export async function buyProduct(
  offered: Product,
  storeProduct: StoreProduct,
  isStillVisible: () => boolean,
): Promise<void> {
  if (!isLoggedIn()) return showRequireLoginDialog()
  chosen = offered.id
  const isStillChosen = () => chosen === offered.id && isStillVisible()
  let confirmation: PurchaseConfirmation | undefined

  async function confirm(): Promise<PurchaseConfirmation | undefined> {
    const requests = [guardWithdrawnUser(), fetchFreshPromotion(), fetchFreshProduct(offered)] as const
    const [hasWithdrawn, promotion, product] = await Promise.all(requests)
    // A product that is no longer sold has just left the list.
    if (hasWithdrawn || !product || !isStillChosen()) return undefined
    const wallet = queryClient.getQueryData(walletSummaryProvider().queryKey)
    const isSure = await show(purchaseConfirmDialog({ product, price: storeProduct.price, promotion, wallet }))
    if (isSure) confirmation = { isEventPromised: promotion !== null && isPromotionActive(promotion) }
    return confirmation
  }

  const result = await purchases.buy(storeProduct, confirm)
  // Candy is shown on every page.
  if (confirmation || isGranted(result) || isStillChosen())
    await showPurchaseResult(result, confirmation?.isEventPromised)
}
