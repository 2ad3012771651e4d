import { overlay, show } from '#/navigation'
import type { StoreProduct, StorePurchase } from '#/platform/billing'

/** The outcome of the payment, or the new state of an earlier order that was pending. */
export type PaymentResult =
  | 'paid'
  | 'pending'
  | 'cancel'
  | 'error'
  | 'silence'
  | { readonly receipt: string; readonly state: 'paid' | 'cancelled' }

export interface PaymentSheetProps {
  readonly product: StoreProduct
  /** The pending orders of this phone. */
  readonly waiting: readonly StorePurchase[]
}

const paymentSheet = overlay<PaymentSheetProps, PaymentResult>('PaymentSheet', () =>
  import('./PaymentSheet').then((module) => module.PaymentSheet),
)

export const showPaymentSheet = async (props: PaymentSheetProps): Promise<PaymentResult> =>
  (await show(paymentSheet(props))) ?? 'cancel'
