import type { Updater } from './updater'

const key = 'patch'
const read = () => Number(localStorage.getItem(key)) || null

const current = read()

/** Simulates patches for a browser that counts as a phone. Only the number is stored, there is no code. */
export const updater: Updater = {
  current: async () => current,
  next: async () => read(),
  prepare: async ({ number }) => localStorage.setItem(key, String(number)),
  dropPatch: async () => localStorage.removeItem(key),
  confirmStart: async () => undefined,
}
