import type { PaymentBadgePromotion } from '#/features/campaigns'
import type { WalletSummaryModel } from '#/models/wallet-summary'
import { overlay } from '#/navigation'

import type { Product } from './products/products'

export interface PurchaseConfirmProps {
  readonly product: Product
  readonly price: string
  readonly promotion: PaymentBadgePromotion | null
  /** Without it the dialog shows no balance. */
  readonly wallet: WalletSummaryModel | undefined
}

/** Resolves to true if the user wants to pay. */
export const purchaseConfirmDialog = overlay<PurchaseConfirmProps, boolean>('PurchaseConfirmDialog', () =>
  import('./confirm/PurchaseConfirmDialog').then((module) => module.PurchaseConfirmDialog),
)

/** Covers the screen while a payment is in progress. */
export const paymentProgressDialog = overlay('PaymentProgressDialog', () =>
  import('./PaymentProgressDialog').then((module) => module.PaymentProgressDialog),
)
