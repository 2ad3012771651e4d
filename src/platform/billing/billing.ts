/** A product as the phone's store sells it. */
export interface StoreProduct {
  /** In small letters: "star100". */
  readonly id: string
  /** As the store writes it for this person: "₩1,500". */
  readonly price: string
  readonly rawPrice: number
  readonly currencyCode: string
  /** For which of the store's offers the price is. */
  readonly offer?: string
}

/** Something that was bought and not used up yet. */
export interface StorePurchase {
  /** What the server checks with the store; it also tells one purchase from another. */
  readonly receipt: string
  readonly orderId?: string
  readonly productId: string
  /** The person for whom the payment sheet was opened. */
  readonly owner?: string
  /** The store may wait for the money: it is paid in a shop, or from a bank. */
  readonly state: 'paid' | 'pending'
}

/**
 * The phone's store. Every call can fail, an empty list of purchases proves nothing, and `openSheet` may never answer:
 * what was bought comes to `onPurchase`.
 */
export interface Billing {
  products(this: void, ids: readonly string[]): Promise<readonly StoreProduct[]>
  unconsumedPurchases(this: void): Promise<readonly StorePurchase[]>
  /** Answers what is certain: that nothing was sold, or nothing. When it fails, money may have been taken. */
  openSheet(this: void, product: StoreProduct, owner: string): Promise<'cancelled' | 'failed' | undefined>
  /** The candy is there. False when the product cannot be sold again yet; true also for what was used up before. */
  consume(this: void, receipt: string): Promise<boolean>
  onPurchase(this: void, listener: (purchase: StorePurchase) => void): void
  /** The person is back from the payment sheet. */
  onReturn(this: void, listener: () => void): void
}
