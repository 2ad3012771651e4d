/*
 * Keeps preferences in the Capacitor plug-in and unwraps its result objects, so a missing key
 * gives null as in a browser.
 */
import { Preferences } from '@capacitor/preferences'

import type { PreferenceStore } from './preference-store'

export const store: PreferenceStore = {
  get: async (key) => (await Preferences.get({ key })).value,
  set: (key, value) => Preferences.set({ key, value }),
  remove: (key) => Preferences.remove({ key }),
  keys: async () => (await Preferences.keys()).keys,
}
