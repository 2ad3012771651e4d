import { registerPlugin, type Plugin } from '@capacitor/core'

import { withTimeout } from '#/core/timeout'

import { withAdError, type Pangle, type PangleEvent } from '../adverts'

/** In milliseconds. If Pangle has no ad, the call may never settle. */
const TIMEOUT = 5_000

/** Pangle publishes no Capacitor plug-in. The phone projects need their own, with these methods and events. */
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
  init: async (appId) => (await withAdError('start', plugin.initPangle({ appId }))).value,
  async load(placementId, mediaExtra) {
    const request = withAdError('load', plugin.loadRewardedAd({ placementId, mediaExtra }))
    return (await withTimeout(TIMEOUT, request, '광고 로드 시간 초과')).value
  },
  async show(listener) {
    await plugin.removeAllListeners()
    for (const [name, event] of Object.entries(events)) await plugin.addListener(name, () => listener(event))
    return (await withAdError('show', plugin.showRewardedAd())).value
  },
}
