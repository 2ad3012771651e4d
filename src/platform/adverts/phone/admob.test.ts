/*
 * Runs the AdMob adapter against a fake plug-in whose events the tests send by hand. The adapter
 * is imported dynamically, after `fakePhone`, because its modules register a plug-in as they load.
 * Both tests share the fake, the `events` log and the list of open rewards.
 */
import { expect, test } from 'vitest'

import { fakePhone } from '../../testing'

let hasFill = true
/** Each resolves one call of `showRewardVideoAd`, as the plug-in does when the reward is earned. */
const earnReward: (() => void)[] = []

const { sendEvent } = fakePhone('android', {
  AdMob: {
    prepareRewardVideoAd() {
      if (hasFill) return
      // The event comes before the rejection, because the adapter takes the error code from the
      // event and has to know it when the call fails.
      sendEvent('onRewardedVideoAdFailedToLoad', { code: 3, message: 'No fill.' })
      throw new Error('No fill.')
    },
    showRewardVideoAd: () => new Promise<void>((resolve) => earnReward.push(resolve)),
  },
  Adverts: { setVerification: () => {}, responseInfo: () => ({}) },
})
const { admob } = await import('./admob')

const events: string[] = []

/** Resolves when the plug-in has been called to show the ad. `isShown` settles when the ad is on screen or has failed. */
async function startAd(name: string) {
  const { show } = await admob.loadRewarded('unit')
  const isShown = show(
    { userId: 'user', customData: 'claim' },
    { onEarned: () => void events.push(`${name} earned`), onClosed: () => void events.push(`${name} closed`) },
  )
  // Read before the plug-in is called, since `show` first waits for `setVerification`. For the
  // second ad the length is 1 here and the poll waits for 2.
  const { length } = earnReward
  await expect.poll(() => earnReward.length).toBe(length + 1)
  // Wrapped in an object, because an async function that returns a promise waits for it. `startAd`
  // would then hang until an event that the test sends only afterwards.
  return { isShown }
}

test('each ad reports its own events, also a reward that is earned after the ad was closed', async () => {
  for (const name of ['first', 'second']) {
    const { isShown } = await startAd(name)
    sendEvent('onRewardedVideoAdShowed')
    await isShown
    sendEvent('onRewardedVideoAdDismissed')
  }
  // Rewards the first ad after both were closed. Its event listeners are gone by then, so the
  // reward has to arrive through the promise of its own call.
  earnReward[0]!()
  await expect.poll(() => events).toEqual(['first closed', 'second closed', 'first earned'])
})

test('an ad that fails to load or to show rejects with AdMob’s error code', async () => {
  const { isShown } = await startAd('third')
  sendEvent('onRewardedVideoAdFailedToShow', { code: 1, message: 'Expired' })
  await expect(isShown).rejects.toMatchObject({ phase: 'show', code: 1, message: 'Expired' })
  // Set only now, because the ad above had to load before it could fail to show.
  hasFill = false
  await expect(admob.loadRewarded('unit')).rejects.toMatchObject({ phase: 'load', code: 3 })
})
