import type { Updater } from './updater'

const key = 'patch'
const read = () => Number(localStorage.getItem(key)) || null

const current = read()

/** A page always is the newest; where a browser counts as a phone, this plays its part without any code. */
export const updater: Updater = {
  current: async () => current,
  next: async () => read(),
  prepare: async ({ number }) => localStorage.setItem(key, String(number)),
  dropPatch: async () => localStorage.removeItem(key),
  confirmStart: async () => undefined,
}
