import { SecureStorage } from '@aparajita/capacitor-secure-storage'

import type { SecureStore } from './secure-store'

export const store: SecureStore = {
  get: (key) => SecureStorage.getItem(key),
  set: (key, value) => SecureStorage.setItem(key, value),
  delete: (key) => SecureStorage.removeItem(key),
}
