import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { TimeoutError, withTimeout } from '#/core/timeout'

import { normalizeIso4217Currency } from './currency'
import type { OutboxEntry } from './storage'

type PurchaseCurrencyError = 'catalogUnavailable' | 'productMissing' | 'invalidIso4217' | 'resolverTimeout'

const timeLimit = 3_000

/** The currency in which the phone's store sells a product; none when it does not sell it. */
type CurrencyResolver = (storeProductId: string) => Promise<string | null>
let resolver: CurrencyResolver | undefined

/** The store feature knows the store's catalogue. */
export function setCurrencyResolver(resolve: CurrencyResolver): void {
  resolver = resolve
}

function productOf({ storeProductId, payload }: OutboxEntry): string | null {
  const item = Array.isArray(payload.items) ? payload.items[0] : null
  return storeProductId ?? (isJsonObject(item) && typeof item.item_name === 'string' ? item.item_name : null)
}

/** The currency of a purchase that came without one, or why there is still none. */
export async function findCurrency(
  entry: OutboxEntry,
): Promise<{ currency: string } | { error: PurchaseCurrencyError }> {
  const product = productOf(entry)
  if (!resolver) return { error: 'catalogUnavailable' }
  if (!product) return { error: 'productMissing' }
  try {
    const found = await withTimeout(timeLimit, resolver(product), 'The store did not name its currency in time')
    const currency = normalizeIso4217Currency(found)
    return currency ? { currency } : { error: found === null ? 'productMissing' : 'invalidIso4217' }
  } catch (error) {
    logger.warning(`The currency of ${product} is not known yet`, error)
    return { error: error instanceof TimeoutError ? 'resolverTimeout' : 'catalogUnavailable' }
  }
}
