import { create } from 'zustand'

import type { ConnectionResult } from '../startup/connection-checks'

/** The result of the connection checks. The initial values are those of a phone that may open the app. */
export const appInitializationProvider = create<ConnectionResult>(() => ({
  hasNetwork: true,
  isBanned: false,
  updateInfo: null,
}))
