import { signer } from '../../server/signer'

/** The content of a receipt. */
interface Order {
  readonly orderId: string
  readonly productId: string
  /** The user id that the application passed to the payment sheet. */
  readonly owner: string | null
  readonly price: number
  readonly currency: string
  readonly boughtAt: string
}

export const receipts = signer<Order>()
