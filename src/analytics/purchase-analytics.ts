import { candyNames } from './candy-names'
import { normalizeIso4217Currency } from './outbox/currency'
import { enqueue, type PurchaseOutboxResult } from './outbox/enqueue'

interface Price {
  readonly currency?: string | null
  readonly value?: number | null
}

export interface SettledPurchase {
  /** The product's id in the app store. */
  readonly storeProductId: string
  /** The app store's id of the purchase. It may be known later than `operationId`, or never. */
  readonly transactionId?: string | null
  /** The server's id of the purchase. */
  readonly operationId: string
  readonly baseAmount: number
  readonly bonusAmount: number
  /** The price by its source: our server, the app store's catalogue, or the app store's response to the purchase. */
  readonly settlement?: Price
  readonly catalogue?: Price
  readonly clientObservedCurrency?: string | null
}

/** Returns the first valid currency, with the amount from the same source. */
function priceOf({ settlement, catalogue, clientObservedCurrency }: SettledPurchase) {
  for (const { currency, value = null } of [settlement, catalogue, { currency: clientObservedCurrency }].map(
    (price) => price ?? {},
  )) {
    const code = normalizeIso4217Currency(currency)
    if (code) return { currency: code, ...(value !== null && { value }) }
  }
  return undefined
}

/**
 * Reports a purchase whose candy has been credited. Idempotent under either of its two ids, also after a restart. Only
 * after "failed" it has to be called again.
 */
export async function logPurchase(purchase: SettledPurchase): Promise<PurchaseOutboxResult> {
  const { storeProductId, baseAmount, bonusAmount, settlement, catalogue } = purchase
  const [transaction, operation] = [purchase.transactionId?.trim(), purchase.operationId.trim()]
  const aliases = [...(transaction ? [transaction] : []), ...(operation ? [`op:${operation}`] : [])]
  const [id] = aliases
  // All purchases without an id would count as the same one.
  if (!id) return 'failed'
  const name = storeProductId.slice(storeProductId.lastIndexOf('.') + 1).toUpperCase()
  const item = {
    item_id: name.toLowerCase(),
    item_name: name,
    virtual_currency_name: candyNames.STAR_CANDY,
    base_amount: baseAmount,
    bonus_amount: bonusAmount,
  }
  const price = priceOf(purchase)
  return enqueue({
    kind: 'purchase',
    id,
    aliases,
    payload: { transaction_id: id, items: [item], ...price },
    storeProductId,
    ...(!price && {
      deliveryState: 'awaitingCurrency',
      candidateValue: settlement?.value ?? catalogue?.value ?? null,
    }),
  })
}
