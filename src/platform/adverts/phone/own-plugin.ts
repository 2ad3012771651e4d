import { registerPlugin } from '@capacitor/core'

import type { AdSource, Verification } from '../adverts'

/** The phone project's own plug-in does what the published one for AdMob cannot. */
export const ownPlugin = registerPlugin<{
  // For the rewarded advert that has been loaded last.
  setVerification(verification: Verification): Promise<void>
  responseInfo(): Promise<AdSource>
  /** Resolves when the banner has come; it is not seen before it is placed. */
  loadBanner(banner: { id: number; unitId: string; width: number; height: number }): Promise<void>
  placeBanner(place: { id: number; x: number; y: number; isVisible: boolean }): Promise<void>
  removeBanner(banner: { id: number }): Promise<void>
  /** Shows developers which networks answer for which advert; resolves when they have closed it. */
  openInspector(): Promise<void>
}>('Adverts')
