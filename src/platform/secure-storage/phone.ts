import { KeychainAccess, SecureStorage } from '@aparajita/capacitor-secure-storage'

import type { SecureStore } from './secure-store'

export const store: SecureStore = {
  get: (key) => SecureStorage.getItem(key),
  async set(key, value) {
    // An iPhone would hand it on to the next one with its backup.
    await SecureStorage.setDefaultKeychainAccess(KeychainAccess.afterFirstUnlockThisDeviceOnly)
    await SecureStorage.setItem(key, value)
  },
  delete: (key) => SecureStorage.removeItem(key),
}
