/*
 * Forwards each billing call to the phone or the browser implementation. The dynamic import
 * happens inside the call, so the implementation for the other platform is not executed.
 */
import { isNative, platform } from '#/platform/runtime'

import type { Billing } from './billing'

export type { Billing, StoreProduct, StorePurchase } from './billing'

const service = async (): Promise<Billing> => (isNative() ? await import('./phone') : await import('./browser')).billing

/** False on iPhones: `phone.ts` only supports Google Play. */
export const hasStore = (): boolean => platform() !== 'ios'

export const billing: Billing = {
  products: async (ids) => (await service()).products(ids),
  unconsumedPurchases: async () => (await service()).unconsumedPurchases(),
  openSheet: async (product, owner) => (await service()).openSheet(product, owner),
  consume: async (receipt) => (await service()).consume(receipt),
  // Returns at once and attaches the listener only after the import has resolved, so the caller
  // gets no handle to remove it.
  onPurchase: (listener) => void service().then((store) => store.onPurchase(listener)),
  onReturn: (listener) => void service().then((store) => store.onReturn(listener)),
}
