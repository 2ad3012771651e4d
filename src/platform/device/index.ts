import { hasPlugin, isNative } from '#/platform/runtime'

import type { AndroidDevice } from './android-device'

export type { AndroidBuild, AndroidDevice } from './android-device'

/** Forgets every picture that was kept to save the network. An iPhone's page asks for it as a browser does. */
export const clearPictureCache = async (): Promise<void> =>
  (hasPlugin('AndroidDevice') ? await import('./phone') : await import('./browser')).clearPictureCache()

/** What the phone tells about its hardware. */
export const device = async (): Promise<AndroidDevice> =>
  (isNative() ? await import('./phone') : await import('./browser')).device
