import { isNative, devOption } from '#/platform/runtime'

import type { PushService } from './push-service'

export type { PushMessage, PushService } from './push-service'

/** Browsers get none; with "?push" in the address a small panel sends them, in the environment "local" alone. */
export const hasPush = (): boolean => isNative() || devOption('push') !== null

export const pushService = async (): Promise<PushService> =>
  (isNative() ? await import('./phone') : await import('./browser')).service
