import type { PaymentBadgePromotion } from '#/features/campaigns'
import type { WalletSummaryModel } from '#/models/wallet-summary'
import { overlay } from '#/navigation'

import type { Product } from './products/products'

export interface PurchaseConfirmProps {
  readonly product: Product
  readonly price: string
  readonly promotion: PaymentBadgePromotion | null
  /** Without it nothing is said of the balance. */
  readonly wallet: WalletSummaryModel | undefined
}

/** Answers true when the person wants to pay. */
export const purchaseConfirmDialog = overlay<PurchaseConfirmProps, boolean>('PurchaseConfirmDialog', () =>
  import('./confirm/PurchaseConfirmDialog').then((module) => module.PurchaseConfirmDialog),
)

/** Lies over everything until the phone's store has answered. */
export const paymentProgressDialog = overlay('PaymentProgressDialog', () =>
  import('./PaymentProgressDialog').then((module) => module.PaymentProgressDialog),
)
