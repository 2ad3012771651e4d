import { KeychainAccess, SecureStorage } from '@aparajita/capacitor-secure-storage'

import type { SecureStore } from './secure-store'

export const store: SecureStore = {
  get: (key) => SecureStorage.getItem(key),
  async set(key, value) {
    // Otherwise a backup would restore the entry on another iPhone.
    await SecureStorage.setDefaultKeychainAccess(KeychainAccess.afterFirstUnlockThisDeviceOnly)
    await SecureStorage.setItem(key, value)
  },
  delete: (key) => SecureStorage.removeItem(key),
}
