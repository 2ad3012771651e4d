import { isNative, devOption } from '#/platform/runtime'

import type { PushService } from './push-service'

export type { PushMessage, PushService } from './push-service'

/** Browsers have no pushes. In the environment "local", "?push" in the URL simulates them. */
export const hasPush = (): boolean => isNative() || devOption('push') !== null

export const pushService = async (): Promise<PushService> =>
  (isNative() ? await import('./phone') : await import('./browser')).service
