/** A product in the app store. */
export interface StoreProduct {
  /** In lower case: "star100". */
  readonly id: string
  /** Formatted by the store, in the buyer's currency: "₩1,500". */
  readonly price: string
  readonly rawPrice: number
  readonly currencyCode: string
  /** Google Play's token of the offer that has this price. */
  readonly offer?: string
}

/** A purchase that is not consumed yet. */
export interface StorePurchase {
  /** The purchase token. Our server verifies it with the store. Unique for each purchase. */
  readonly receipt: string
  readonly orderId?: string
  readonly productId: string
  /** The id of the user who was signed in when the payment sheet was opened. */
  readonly owner?: string
  /** Pending: the buyer still has to pay, for example in cash at a shop. */
  readonly state: 'paid' | 'pending'
}

/**
 * The app store. Every call can reject. An empty list of purchases does not prove that nothing was bought. `openSheet` may
 * never settle: only `onPurchase` reports what was bought.
 */
export interface Billing {
  products(this: void, ids: readonly string[]): Promise<readonly StoreProduct[]>
  unconsumedPurchases(this: void): Promise<readonly StorePurchase[]>
  /**
   * Opens the payment sheet. 'cancelled' and 'failed' mean that no money was taken. If it resolves to undefined or rejects,
   * money may have been taken.
   */
  openSheet(this: void, product: StoreProduct, owner: string): Promise<'cancelled' | 'failed' | undefined>
  /**
   * Call it after the candy has been granted. Resolves to false if the product cannot be bought again yet, and to true if
   * the purchase was consumed before.
   */
  consume(this: void, receipt: string): Promise<boolean>
  onPurchase(this: void, listener: (purchase: StorePurchase) => void): void
  /** Calls the listener when the user returns from the payment sheet. */
  onReturn(this: void, listener: () => void): void
}
