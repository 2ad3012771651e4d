import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { TimeoutError, withTimeout } from '#/core/timeout'

import { normalizeIso4217Currency } from './currency'
import type { OutboxEntry } from './storage'

type PurchaseCurrencyError = 'catalogUnavailable' | 'productMissing' | 'invalidIso4217' | 'resolverTimeout'

/** In milliseconds. */
const TIMEOUT = 3_000

/** Resolves to the currency in which the app store sells the product. Null if it does not sell it. */
type CurrencyResolver = (storeProductId: string) => Promise<string | null>
let resolver: CurrencyResolver | undefined

/** Called by the store feature, which has the app store's catalogue: analytics must not import a feature. */
export function setCurrencyResolver(resolve: CurrencyResolver): void {
  resolver = resolve
}

function productOf({ storeProductId, payload }: OutboxEntry): string | null {
  const item = Array.isArray(payload.items) ? payload.items[0] : null
  return storeProductId ?? (isJsonObject(item) && typeof item.item_name === 'string' ? item.item_name : null)
}

/** Finds the currency of a purchase that was reported without one, or the reason why it is still unknown. */
export async function findCurrency(
  entry: OutboxEntry,
): Promise<{ currency: string } | { error: PurchaseCurrencyError }> {
  const product = productOf(entry)
  if (!resolver) return { error: 'catalogUnavailable' }
  if (!product) return { error: 'productMissing' }
  try {
    const found = await withTimeout(TIMEOUT, resolver(product), 'Fetching the currency timed out')
    const currency = normalizeIso4217Currency(found)
    return currency ? { currency } : { error: found === null ? 'productMissing' : 'invalidIso4217' }
  } catch (error) {
    logger.warning(`Fetching the currency of ${product} failed`, error)
    return { error: error instanceof TimeoutError ? 'resolverTimeout' : 'catalogUnavailable' }
  }
}
