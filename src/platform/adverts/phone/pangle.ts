import { registerPlugin, type Plugin } from '@capacitor/core'

import { withTimeLimit } from '#/core/time-limit'

import { inItsWords, type Pangle, type PangleEvent } from '../adverts'

/** Without an advert the service may never answer. */
const PATIENCE = 5_000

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
  init: async (appId) => (await inItsWords('start', plugin.initPangle({ appId }))).value,
  async load(placementId, mediaExtra) {
    const answer = inItsWords('load', plugin.loadRewardedAd({ placementId, mediaExtra }))
    return (await withTimeLimit(PATIENCE, answer, '광고 로드 시간 초과')).value
  },
  async show(listener) {
    await plugin.removeAllListeners()
    for (const [name, event] of Object.entries(events)) await plugin.addListener(name, () => listener(event))
    return (await inItsWords('show', plugin.showRewardedAd())).value
  },
}
