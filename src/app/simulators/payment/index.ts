import { overlay, show } from '#/navigation'
import type { StoreProduct, StorePurchase } from '#/platform/billing'

/** What a person can do on the sheet, or what the store then does about an order that still waits for its money. */
export type PaymentResult =
  | 'paid'
  | 'pending'
  | 'cancel'
  | 'error'
  | 'silence'
  | { readonly receipt: string; readonly state: 'paid' | 'cancelled' }

export interface PaymentSheetProps {
  readonly product: StoreProduct
  /** Orders of this phone that are not paid yet. */
  readonly waiting: readonly StorePurchase[]
}

const paymentSheet = overlay<PaymentSheetProps, PaymentResult>('PaymentSheet', () =>
  import('./PaymentSheet').then((module) => module.PaymentSheet),
)

export const showPaymentSheet = async (props: PaymentSheetProps): Promise<PaymentResult> =>
  (await show(paymentSheet(props))) ?? 'cancel'
