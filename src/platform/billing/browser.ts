import { Environment } from '#/platform/environment'

import type { Billing, StoreProduct, StorePurchase } from './billing'

const purchaseListeners: Array<(purchase: StorePurchase) => void> = []
const returnListeners: Array<() => void> = []

/** Identifies this browser to the fake store, which keeps the purchases of each phone apart. */
function phoneId(): string {
  localStorage.storePhone ??= crypto.randomUUID()
  return localStorage.storePhone as string
}

/** Calls the fake store, which only the local backend has. */
async function callStore<Result>(path: string, method = 'GET', body?: object): Promise<Result> {
  if (import.meta.env.VITE_ENVIRONMENT !== 'local') throw new Error('Store is not available')
  const url = `${Environment.supabaseUrl}/fakes/store/${path}`
  const signal = AbortSignal.timeout(10_000)
  const response = await fetch(url, { method, signal, ...(body && { body: JSON.stringify(body) }) })
  const result = (await response.json()) as Result & { readonly code: string }
  if (!response.ok) throw new Error(`The fake store rejected the request: ${result.code}`)
  return result
}

const unconsumedPurchases = () => callStore<StorePurchase[]>(`purchases?phone=${phoneId()}`)

function notifyPurchase(purchase: StorePurchase): void {
  for (const listener of purchaseListeners) listener(purchase)
}

/** Simulates the payment sheet of a phone. */
export const billing: Billing = {
  products: (ids) => callStore<StoreProduct[]>(`products?ids=${ids.join()}`),
  unconsumedPurchases,
  async openSheet(product, owner) {
    const { showPaymentSheet } = await import('#/app/simulators/payment')
    const waiting = (await unconsumedPurchases()).filter(({ state }) => state === 'pending')
    const result = await showPaymentSheet({ product, waiting })
    for (const listener of returnListeners) listener()
    if (result === 'cancel') return 'cancelled'
    if (result === 'error') return 'failed'
    if (result === 'silence') return new Promise(() => {})
    if (typeof result === 'object') {
      // The developer has settled an earlier, pending purchase and bought nothing new.
      const purchase = await callStore<StorePurchase>('purchases', 'PATCH', result)
      if (result.state === 'paid') notifyPurchase(purchase)
      return 'cancelled'
    }
    notifyPurchase(
      await callStore('purchases', 'POST', { phone: phoneId(), productId: product.id, owner, state: result }),
    )
    return undefined
  },
  async consume(receipt) {
    try {
      await callStore('purchases', 'PATCH', { receipt, isConsumed: true })
    } catch (error) {
      // The list may be stale and contain a consumed purchase.
      if (!String(error).includes('ITEM_NOT_OWNED')) throw error
    }
    return true
  },
  onPurchase: (listener) => void purchaseListeners.push(listener),
  onReturn: (listener) => void returnListeners.push(listener),
}
