import { hasPlugin, isNative } from '#/platform/runtime'

import type { AndroidDevice } from './android-device'

export type { AndroidBuild, AndroidDevice } from './android-device'

/** Clears the image cache. On iPhones there is no plug-in for it, so it works as in a browser. */
export const clearPictureCache = async (): Promise<void> =>
  (hasPlugin('AndroidDevice') ? await import('./phone') : await import('./browser')).clearPictureCache()

export const device = async (): Promise<AndroidDevice> =>
  (isNative() ? await import('./phone') : await import('./browser')).device
