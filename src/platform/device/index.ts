import { isNative } from '#/platform/runtime'

import type { AndroidDevice } from './android-device'

export type { AndroidBuild, AndroidDevice } from './android-device'

/** What the phone tells about its hardware. */
export const device = async (): Promise<AndroidDevice> =>
  (isNative() ? await import('./phone') : await import('./browser')).device
