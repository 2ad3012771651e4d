import { create } from 'zustand'

import type { ConnectionResult } from '../startup/connection-checks'

/** What the checks of the start found; until they have run nothing stands against the application. */
export const appInitializationProvider = create<ConnectionResult>(() => ({
  hasNetwork: true,
  isBanned: false,
  updateInfo: null,
}))
