import { create } from 'zustand'

import type { UpdateInfo } from '#/settings'

export interface AppInitializationState {
  readonly hasNetwork: boolean
  readonly isBanned: boolean
  readonly updateInfo: UpdateInfo | null
}

/** What the checks of the start found; until they have run nothing stands against the application. */
export const appInitializationProvider = create<AppInitializationState>(() => ({
  hasNetwork: true,
  isBanned: false,
  updateInfo: null,
}))
