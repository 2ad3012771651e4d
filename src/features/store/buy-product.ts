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
import { isGranted, type PurchaseConfirmation } from './purchases/outcome'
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
  let agreement: PurchaseConfirmation | undefined

  async function confirm(): Promise<PurchaseConfirmation | undefined> {
    const news = [guardWithdrawnUser(), fetchFreshPromotion(), fetchFreshProduct(offered)] as const
    const [hasWithdrawn, promotion, product] = await Promise.all(news)
    // A pack that is sold no more has just gone from the list.
    if (hasWithdrawn || !product || !isStillMeant()) return undefined
    const wallet = queryClient.getQueryData(walletSummaryProvider().queryKey)
    const isSure = await show(purchaseConfirmDialog({ product, price: storeProduct.price, promotion, wallet }))
    if (isSure) agreement = { isEventPromised: promotion !== null && isPromotionActive(promotion) }
    return agreement
  }

  const outcome = await purchases.buy(storeProduct, confirm)
  // Candy is shown wherever they are.
  if (agreement || isGranted(outcome) || isStillMeant()) await showPurchaseOutcome(outcome, agreement?.isEventPromised)
}
