import { isNative, platform } from '#/platform/runtime'

import type { Billing } from './billing'

export type { Billing, StoreProduct, StorePurchase } from './billing'

const service = async (): Promise<Billing> => (isNative() ? await import('./phone') : await import('./browser')).billing

/** Whether anything can be bought: the adapter knows only Google's store. */
export const hasStore = (): boolean => platform() !== 'ios'

/** What the phone's store sells and holds. */
export const billing: Billing = {
  products: async (ids) => (await service()).products(ids),
  held: async () => (await service()).held(),
  openSheet: async (product, owner) => (await service()).openSheet(product, owner),
  complete: async (receipt) => (await service()).complete(receipt),
  onPurchase: (listener) => void service().then((store) => store.onPurchase(listener)),
  onReturn: (listener) => void service().then((store) => store.onReturn(listener)),
}
