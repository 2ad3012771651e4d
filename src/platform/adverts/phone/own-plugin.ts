import { registerPlugin } from '@capacitor/core'

import type { AdSource, Verification } from '../adverts'

/** Our own native plug-in, for what `@capacitor-community/admob` cannot do. */
export const ownPlugin = registerPlugin<{
  // These two are about the rewarded ad that was loaded last.
  setVerification(verification: Verification): Promise<void>
  responseInfo(): Promise<AdSource>
  /** Resolves when the ad has loaded. The banner is invisible until `placeBanner`. */
  loadBanner(banner: { id: number; unitId: string; width: number; height: number }): Promise<void>
  /** In CSS pixels from the top left corner of the viewport. */
  placeBanner(position: { id: number; x: number; y: number; isVisible: boolean }): Promise<void>
  removeBanner(banner: { id: number }): Promise<void>
  /** Opens AdMob's debugging screen. Resolves when it is closed. */
  openInspector(): Promise<void>
}>('Adverts')
