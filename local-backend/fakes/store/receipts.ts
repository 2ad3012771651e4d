import { signer } from '../../server/signer'

/** What a receipt says, in the store's own words. */
interface Order {
  readonly orderId: string
  readonly productId: string
  /** Whom the application named when the payment sheet opened. */
  readonly owner: string | null
  readonly price: number
  readonly currency: string
  readonly boughtAt: string
}

/** The store's signature under what somebody has bought. */
export const receipts = signer<Order>()
