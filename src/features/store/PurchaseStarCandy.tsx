/*
 * Shows the balance and the offers for star candy, or the balance and a notice where there is no
 * store. Opening it prepares purchases before it refreshes the balance, and loads the offers and
 * the dialogs meanwhile. Pulling down reconciles payments, then refreshes the balance, with the
 * offers alongside. The purchase progress is shared state: it makes this screen open the progress
 * dialog.
 */
import { useEffect } from 'react'

import { currentUserId } from '#/backend/session'
import { usePaymentBadgePromotion } from '#/features/campaigns'
import { refreshBalances, refreshBalancesOrNotify } from '#/features/wallet'
import { StorePointInfo } from '#/features/wallet/panel/StorePointInfo'
import { candyRewardReceiptDialog } from '#/features/wallet/receipt'
import { useTexts } from '#/l10n'
import { show, useOnReturn } from '#/navigation'
import { hasStore } from '#/platform/billing'
import { PullToRefresh } from '#/ui/lists/PullToRefresh'

import { CandyBoostPeriodBanner } from './boost/CandyBoostPeriodBanner'
import { paymentProgressDialog, purchaseConfirmDialog } from './dialogs'
import { ProductList } from './products/ProductList'
import { refreshOffers } from './products/store-products'
import { purchases } from './purchases'
import { isPaying, purchaseProgressProvider } from './purchases/progress'

/** Earlier payments come first, so that the balance includes them. */
async function refreshCandy(): Promise<void> {
  await purchases.reconcile(5_000)
  await refreshBalancesOrNotify()
}

/**
 * The offers do not depend on the balance, so both run side by side, and the promise fulfils when
 * both are done.
 */
const refreshStore = () => Promise.all([refreshCandy(), refreshOffers()])

/** Preloaded, so that they open at once. */
const dialogs = [purchaseConfirmDialog, paymentProgressDialog, candyRewardReceiptDialog]

/** The store for star candy. */
export const PurchaseStarCandy = () => (hasStore() ? <Offers /> : <NothingForSale />)

function NothingForSale() {
  const t = useTexts()
  return (
    <PullToRefresh onRefresh={refreshBalancesOrNotify}>
      <div className="flex flex-col gap-16 px-16 pt-16 pb-24">
        <StorePointInfo />
        <p className="rounded-12 bg-grey-100 p-16 text-center text-grey-700">{t.candyNotSoldHere}</p>
      </div>
    </PullToRefresh>
  )
}

function Offers() {
  const promotion = usePaymentBadgePromotion()
  const isCovered = purchaseProgressProvider(isPaying)
  useEffect(() => {
    // The balance may have changed on another phone, and the confirmation adds to it.
    void purchases.prepare().then(() => {
      // Checked only after the preparation, since the user may have signed out meanwhile; without
      // a user there is no balance to fetch.
      if (currentUserId() !== null) void refreshBalances()
    })
    void refreshOffers()
    for (const dialog of dialogs) void dialog.preload()
  }, [])
  // The effect above runs only on mounting, so the offers need a refresh of their own on return.
  useOnReturn(() => void refreshOffers())
  // Depends on the flag alone, so other renders during a payment do not open a second dialog.
  // Nothing is closed here when the flag falls: the dialog reads the same progress and sees for
  // itself that it is over.
  useEffect(() => {
    if (isCovered) void show(paymentProgressDialog())
  }, [isCovered])
  return (
    <PullToRefresh onRefresh={refreshStore}>
      <div className="flex flex-col gap-16 px-16 pt-16 pb-24">
        <StorePointInfo refresh={refreshCandy} />
        {promotion && <CandyBoostPeriodBanner promotion={promotion} />}
        <ProductList />
      </div>
    </PullToRefresh>
  )
}
