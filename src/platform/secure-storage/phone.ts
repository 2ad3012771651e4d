import { KeychainAccess, SecureStorage } from '@aparajita/capacitor-secure-storage'

import type { SecureStore } from './secure-store'

// An iPhone would hand it on to the next one with its backup.
await SecureStorage.setDefaultKeychainAccess(KeychainAccess.afterFirstUnlockThisDeviceOnly)

export const store: SecureStore = {
  get: (key) => SecureStorage.getItem(key),
  set: (key, value) => SecureStorage.setItem(key, value),
  delete: (key) => SecureStorage.removeItem(key),
}
