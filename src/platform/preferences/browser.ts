/*
 * Keeps preferences in `localStorage`; as the methods are async, an exception such as a full quota
 * becomes a rejection.
 */
import type { PreferenceStore } from './preference-store'

export const store: PreferenceStore = {
  get: async (key) => localStorage.getItem(key),
  set: async (key, value) => localStorage.setItem(key, value),
  remove: async (key) => localStorage.removeItem(key),
  // Includes keys written elsewhere, such as `pushToken`.
  keys: async () => Object.keys(localStorage),
}
