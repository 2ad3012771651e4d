import { AdMob, RewardAdPluginEvents } from '@capacitor-community/admob'

import { AdError, type AdMob as AdMobService, type RewardedAd } from '../adverts'
import { showBanner } from './banners'
import { ownPlugin } from './own-plugin'

/** Shows the advert that was loaded last: the plug-in holds only that one. */
const show: RewardedAd['show'] = (verification, { onEarned, onClosed }) =>
  new Promise((resolve, reject) => {
    const end = (tell: () => void) => {
      for (const listener of listeners) void listener.then((handle) => handle.remove())
      tell()
    }
    const fail = ({ message, code }: { readonly message: string; readonly code?: number }) =>
      end(() => reject(new AdError('show', message, code)))
    const listeners = [
      AdMob.addListener(RewardAdPluginEvents.Showed, resolve),
      AdMob.addListener(RewardAdPluginEvents.FailedToShow, fail),
      AdMob.addListener(RewardAdPluginEvents.Dismissed, () => end(onClosed)),
    ]
    // The call to show answers only when the person has earned the reward.
    ownPlugin
      .setVerification(verification)
      .then(() => AdMob.showRewardVideoAd())
      .then(onEarned, fail)
  })

export const admob: AdMobService = {
  start: () => AdMob.initialize(),
  async loadRewarded(adId) {
    // The number of an error comes with the event alone.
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
