import { localSwitch } from '#/platform/runtime'

import type { PushListeners, PushService } from './push-service'

let listeners: PushListeners | undefined

/** A panel in the page stands for whoever sends pushes, and a banner for what a phone shows of them. */
export const service: PushService = {
  async listen(next) {
    listeners = next
    const link = localSwitch('push')
    if (link) next.onTap({ action_url: link })
    const { showPushPanel } = await import('#/app/simulators/push')
    // Nothing finds a phone without a token.
    showPushPanel((message) => localStorage.pushToken && next.onMessage(message))
  },
  isAllowed: async () => true,
  token: async () => (localStorage.pushToken ??= crypto.randomUUID()) as string,
  deleteToken: async () => localStorage.removeItem('pushToken'),
  subscribe: async () => {},
  async show(message) {
    const { showPushBanner } = await import('#/app/simulators/push')
    showPushBanner(message, () => listeners?.onTap(message.data))
  },
}
