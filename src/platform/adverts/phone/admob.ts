import { AdMob, RewardAdPluginEvents } from '@capacitor-community/admob'

import { AdError, type AdMob as AdMobService, type RewardedAd } from '../adverts'
import { showBanner } from './banners'
import { ownPlugin } from './own-plugin'

/** Shows the ad that was loaded last. The plug-in keeps only that one. */
const show: RewardedAd['show'] = (verification, { onEarned, onClosed }) =>
  new Promise((resolve, reject) => {
    const finish = (notify: () => void) => {
      for (const listener of listeners) void listener.then((handle) => handle.remove())
      notify()
    }
    const fail = ({ message, code }: { readonly message: string; readonly code?: number }) =>
      finish(() => reject(new AdError('show', message, code)))
    const listeners = [
      AdMob.addListener(RewardAdPluginEvents.Showed, resolve),
      AdMob.addListener(RewardAdPluginEvents.FailedToShow, fail),
      AdMob.addListener(RewardAdPluginEvents.Dismissed, () => finish(onClosed)),
    ]
    // `showRewardVideoAd` only resolves when the user has earned the reward, which may be after `Dismissed`.
    ownPlugin
      .setVerification(verification)
      .then(() => AdMob.showRewardVideoAd())
      .then(onEarned, fail)
  })

export const admob: AdMobService = {
  start: () => AdMob.initialize(),
  async loadRewarded(adId) {
    // The rejection has no error code. Only the event has it.
    let code: number | undefined
    const listener = await AdMob.addListener(RewardAdPluginEvents.FailedToLoad, (error) => void (code = error.code))
    try {
      await AdMob.prepareRewardVideoAd({ adId })
      return { show, source: await ownPlugin.responseInfo() }
    } catch (error) {
      throw new AdError('load', String(error), code)
    } finally {
      void listener.remove()
    }
  },
  showBanner,
}
