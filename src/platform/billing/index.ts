import { isNative } from '#/platform/runtime'

import type { Billing } from './billing'

export type { Billing, StoreProduct, StorePurchase } from './billing'

const service = async (): Promise<Billing> => (isNative() ? await import('./phone') : await import('./browser')).billing

/** What the phone's store sells and holds. */
export const billing: Billing = {
  products: async (ids) => (await service()).products(ids),
  held: async () => (await service()).held(),
  openSheet: async (product, owner) => (await service()).openSheet(product, owner),
  complete: async (receipt) => (await service()).complete(receipt),
  onPurchase: (listener) => void service().then((store) => store.onPurchase(listener)),
  onReturn: (listener) => void service().then((store) => store.onReturn(listener)),
}
