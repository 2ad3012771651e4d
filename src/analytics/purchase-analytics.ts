import { candyNames } from './candy-names'
import { normalizeIso4217Currency } from './outbox/currency'
import { enqueue, type PurchaseOutboxResult } from './outbox/enqueue'

interface Price {
  readonly currency?: string | null
  readonly value?: number | null
}

export interface SettledPurchase {
  /** As the phone's store knows it. */
  readonly storeProductId: string
  /** The store's own number for the purchase; it may come later than the server's, or never. */
  readonly transactionId?: string | null
  /** The server's number for it. */
  readonly operationId: string
  readonly baseAmount: number
  readonly bonusAmount: number
  /** What it has cost, by whoever knows: the server, the catalogue of the store, or the store's answer to the purchase. */
  readonly settlement?: Price
  readonly catalogue?: Price
  readonly clientObservedCurrency?: string | null
}

/** What a purchase was worth. An amount counts only beside its own currency. */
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
 * Reports a purchase whose candy has been credited: once, under whichever of its two numbers it comes first, however
 * often this is called and the application is killed. Only "failed" means that it has to be told again.
 */
export async function logPurchase(purchase: SettledPurchase): Promise<PurchaseOutboxResult> {
  const { storeProductId, baseAmount, bonusAmount, settlement, catalogue } = purchase
  const [transaction, operation] = [purchase.transactionId?.trim(), purchase.operationId.trim()]
  const aliases = [...(transaction ? [transaction] : []), ...(operation ? [`op:${operation}`] : [])]
  const [id] = aliases
  // Without a number all such purchases would count as one.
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
