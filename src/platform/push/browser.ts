import { devOption } from '#/platform/runtime'

import type { PushMessage, PushService } from './push-service'

let tap: (data: PushMessage['data']) => void

/** Simulates pushes: a panel on the page sends them, and a banner shows them like a phone. */
export const service: PushService = {
  async listen(next) {
    const { showPushPanel } = await import('#/app/simulators/push')
    // Without a token a phone receives no pushes.
    showPushPanel((message) => localStorage.pushToken && next.onMessage(message))
  },
  async onTap(listener) {
    tap = listener
    const link = devOption('push')
    if (link) tap({ action_url: link })
  },
  isAllowed: async () => true,
  token: async () => (localStorage.pushToken ??= crypto.randomUUID()) as string,
  deleteToken: async () => localStorage.removeItem('pushToken'),
  subscribe: async () => {},
  async show(message) {
    const { showPushBanner } = await import('#/app/simulators/push')
    showPushBanner(message, () => tap(message.data))
  },
}
