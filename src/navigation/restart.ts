import { create } from 'zustand'

import { closeOverlays } from './overlays'

/** A React `key`: changing it remounts everything on screen. */
export const remountKeyProvider = create<{ readonly remountKey: number }>(() => ({ remountKey: 1 }))

/** Closes all overlays and remounts the app. The portal and its pages stay. */
export function restartApp(): void {
  closeOverlays()
  remountKeyProvider.setState(({ remountKey }) => ({ remountKey: remountKey + 1 }))
}
