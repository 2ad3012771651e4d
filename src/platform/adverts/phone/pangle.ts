import { registerPlugin, type Plugin } from '@capacitor/core'

import type { Pangle, PangleEvent } from '../adverts'

/** The phone project's own plug-in; its names are older than this application. */
const plugin = registerPlugin<
  Plugin & {
    initPangle(options: { appId: string }): Promise<{ value: boolean }>
    loadRewardedAd(options: { placementId: string; mediaExtra: string }): Promise<{ value: boolean }>
    showRewardedAd(): Promise<{ value: boolean }>
  }
>('Pangle')

const events: Readonly<Record<string, PangleEvent>> = {
  onAdShown: 'shown',
  onAdDismissed: 'closed',
  onAdClosed: 'closed',
  onRewardEarned: 'earned',
  onRewardFailed: 'failed',
}

export const pangle: Pangle = {
  init: async (appId) => (await plugin.initPangle({ appId })).value,
  load: async (placementId, mediaExtra) => (await plugin.loadRewardedAd({ placementId, mediaExtra })).value,
  async show(listener) {
    await plugin.removeAllListeners()
    for (const [name, event] of Object.entries(events)) await plugin.addListener(name, () => listener(event))
    return (await plugin.showRewardedAd()).value
  },
}
