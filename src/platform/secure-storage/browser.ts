import type { SecureStore } from './secure-store'

const nameOf = (key: string) => `secure.${key}`

/** Browsers have no keychain: here the entries are not encrypted. */
export const store: SecureStore = {
  get: async (key) => localStorage.getItem(nameOf(key)),
  set: async (key, value) => localStorage.setItem(nameOf(key), value),
  delete: async (key) => localStorage.removeItem(nameOf(key)),
}

/** Calls the listener when another tab has changed the entry. In tests there is no `window`. */
export function onChangeInAnotherTab(key: string, listener: () => void): void {
  globalThis.window?.addEventListener('storage', (event) => {
    if (event.key === nameOf(key)) listener()
  })
}
