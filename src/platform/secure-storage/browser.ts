import type { SecureStore } from './secure-store'

const nameOf = (key: string) => `secure.${key}`

/** A browser has no key store: this one keeps the entries apart from the preferences and no more. */
export const store: SecureStore = {
  get: async (key) => localStorage.getItem(nameOf(key)),
  set: async (key, value) => localStorage.setItem(nameOf(key), value),
  delete: async (key) => localStorage.removeItem(nameOf(key)),
}

/** Tells when another tab has changed an entry. On a phone there are no tabs, and in tests no window. */
export function onChangeInAnotherTab(key: string, listener: () => void): void {
  globalThis.window?.addEventListener('storage', (event) => {
    if (event.key === nameOf(key)) listener()
  })
}
