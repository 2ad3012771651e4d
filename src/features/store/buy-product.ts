import { queryClient } from '#/backend/query-client'
import { guardWithdrawnUser, isLoggedIn, showRequireLoginDialog } from '#/features/account'
import { askPaymentBadgePromotion, isOn } from '#/features/campaigns'
import { walletSummaryProvider } from '#/features/wallet'
import { show } from '#/navigation'
import type { StoreProduct } from '#/platform/billing'

import { purchaseConfirmDialog } from './dialogs'
import type { Product } from './products/products'
import { askProduct } from './products/store-products'
import { purchases } from './purchases'
import { showPurchaseOutcome } from './show-purchase-outcome'

/** The pack whose price was tapped last. */
let chosen: string | undefined

/**
 * From the tap on a price to the word about what became of it. Whoever leaves or chooses another pack before they have
 * agreed to pay is asked and told nothing more of this one.
 */
export async function buyProduct(
  offered: Product,
  storeProduct: StoreProduct,
  isStillSeen: () => boolean,
): Promise<void> {
  if (!isLoggedIn()) return showRequireLoginDialog()
  chosen = offered.id
  const isStillMeant = () => chosen === offered.id && isStillSeen()
  let isSure = false
  let isEventPromised = false

  async function confirm(): Promise<boolean> {
    const news = [guardWithdrawnUser(), askPaymentBadgePromotion(), askProduct(offered)] as const
    const [hasWithdrawn, promotion, product] = await Promise.all(news)
    // A pack that is sold no more has just gone from the list.
    if (hasWithdrawn || !product || !isStillMeant()) return false
    const wallet = queryClient.getQueryData(walletSummaryProvider().queryKey)
    isSure = (await show(purchaseConfirmDialog({ product, price: storeProduct.price, promotion, wallet }))) === true
    isEventPromised = promotion !== null && isOn(promotion)
    return isSure
  }

  const outcome = await purchases.buy(storeProduct, confirm)
  if (isSure || isStillMeant()) await showPurchaseOutcome(outcome, isEventPromised)
}
