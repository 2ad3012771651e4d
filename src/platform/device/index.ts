import { isNative } from '#/platform/runtime'

import type { AndroidDevice } from './android-device'

export type { AndroidBuild, AndroidDevice } from './android-device'

/** Forgets every picture that was kept to save the network. */
export const clearPictureCache = async (): Promise<void> =>
  (isNative() ? await import('./phone') : await import('./browser')).clearPictureCache()

/** What the phone tells about its hardware. */
export const device = async (): Promise<AndroidDevice> =>
  (isNative() ? await import('./phone') : await import('./browser')).device
