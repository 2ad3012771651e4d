/*
 * Chooses the store anew on each call, so that the phone's plug-in is not loaded before an entry
 * is used on a phone.
 */
import { isNative } from '#/platform/runtime'

import { store as browserStore } from './browser'
import type { SecureStore } from './secure-store'

export { onChangeInAnotherTab } from './browser'

const store = async () => (isNative() ? (await import('./phone')).store : browserStore)

/** The phone's keychain. */
export const secureStorage: SecureStore = {
  get: async (key) => (await store()).get(key),
  set: async (key, value) => (await store()).set(key, value),
  delete: async (key) => (await store()).delete(key),
}
