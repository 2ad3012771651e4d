import { create } from 'zustand'

import { closeOverlays } from './overlays'

/** Counts the lives of the interface: everything on screen is built anew when it changes. */
export const remountKeyProvider = create<{ readonly remountKey: number }>(() => ({ remountKey: 1 }))

/** Builds the whole interface anew, at the same page of the same portal; what lay over it is gone. */
export function restartApp(): void {
  closeOverlays()
  remountKeyProvider.setState(({ remountKey }) => ({ remountKey: remountKey + 1 }))
}
