import { Environment } from '#/platform/environment'

import type { Billing, StoreProduct, StorePurchase } from './billing'

const purchaseListeners: Array<(purchase: StorePurchase) => void> = []
const returnListeners: Array<() => void> = []

/** By this name the store knows the browser again. */
function phone(): string {
  localStorage.storePhone ??= crypto.randomUUID()
  return localStorage.storePhone as string
}

/** Asks the stand-in for the store, which only the local backend has. */
async function ask<Answer>(path: string, method = 'GET', body?: object): Promise<Answer> {
  if (import.meta.env.VITE_ENVIRONMENT !== 'local') throw new Error('Store is not available')
  const address = `${Environment.supabaseUrl}/fakes/store/${path}`
  const signal = AbortSignal.timeout(10_000)
  const response = await fetch(address, { method, signal, ...(body && { body: JSON.stringify(body) }) })
  const answer = (await response.json()) as Answer & { readonly code: string }
  if (!response.ok) throw new Error(`The store refused: ${answer.code}`)
  return answer
}

const held = () => ask<StorePurchase[]>(`purchases?phone=${phone()}`)

function tell(purchase: StorePurchase): void {
  for (const listener of purchaseListeners) listener(purchase)
}

/** A sheet in the page stands for that of the phone. */
export const billing: Billing = {
  products: (ids) => ask<StoreProduct[]>(`products?ids=${ids.join()}`),
  unconsumedPurchases: held,
  async openSheet(product, owner) {
    const { showPaymentSheet } = await import('#/app/simulators/payment')
    const waiting = (await held()).filter(({ state }) => state === 'pending')
    const answer = await showPaymentSheet({ product, waiting })
    for (const listener of returnListeners) listener()
    if (answer === 'cancel') return 'cancelled'
    if (answer === 'error') return 'failed'
    if (answer === 'silence') return new Promise(() => {})
    if (typeof answer === 'object') {
      const purchase = await ask<StorePurchase>('purchases', 'PATCH', answer)
      if (answer.state === 'paid') tell(purchase)
      return 'cancelled'
    }
    tell(await ask('purchases', 'POST', { phone: phone(), productId: product.id, owner, state: answer }))
    return undefined
  },
  async consume(receipt) {
    try {
      await ask('purchases', 'PATCH', { receipt, isConsumed: true })
    } catch (error) {
      // The store may go on listing what was used up before.
      if (!String(error).includes('ITEM_NOT_OWNED')) throw error
    }
    return true
  },
  onPurchase: (listener) => void purchaseListeners.push(listener),
  onReturn: (listener) => void returnListeners.push(listener),
}
