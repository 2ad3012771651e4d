import { create } from 'zustand'

import { closeOverlays } from './overlays'

/** Counts the lives of the interface: everything on screen is built anew when it changes. */
export const interfaceLifeProvider = create<{ readonly life: number }>(() => ({ life: 1 }))

/** Builds the whole interface anew, at the same page of the same portal; what lay over it is gone. */
export function restartApp(): void {
  closeOverlays()
  interfaceLifeProvider.setState(({ life }) => ({ life: life + 1 }))
}
