import { expect, test } from 'vitest'

import { fakePhone } from '../../testing'

let hasAdverts = true
/** The plug-in answers a call to show with the reward, or never. */
const rewards: (() => void)[] = []

const { tell } = fakePhone('android', {
  AdMob: {
    prepareRewardVideoAd() {
      if (hasAdverts) return
      tell('onRewardedVideoAdFailedToLoad', { code: 3, message: 'No fill.' })
      throw new Error('No fill.')
    },
    showRewardVideoAd: () => new Promise<void>((resolve) => rewards.push(resolve)),
  },
  Adverts: { setVerification: () => {}, responseInfo: () => ({}) },
})
const { admob } = await import('./admob')

const told: string[] = []

/** Answers when the advert is on its way to the screen, with whether it gets there. */
async function begin(name: string) {
  const { show } = await admob.loadRewarded('unit')
  const isShown = show(
    { userId: 'somebody', customData: 'a claim' },
    { onEarned: () => void told.push(`${name} earned`), onClosed: () => void told.push(`${name} closed`) },
  )
  const { length } = rewards
  await expect.poll(() => rewards.length).toBe(length + 1)
  return { isShown }
}

test('each advert tells what became of itself, also a reward that comes after it was closed', async () => {
  for (const name of ['first', 'second']) {
    const { isShown } = await begin(name)
    tell('onRewardedVideoAdShowed')
    await isShown
    tell('onRewardedVideoAdDismissed')
  }
  rewards[0]!()
  await expect.poll(() => told).toEqual(['first closed', 'second closed', 'first earned'])
})

test('an advert that does not come, or does not show, says why by its number', async () => {
  const { isShown } = await begin('third')
  tell('onRewardedVideoAdFailedToShow', { code: 1, message: 'Expired' })
  await expect(isShown).rejects.toMatchObject({ phase: 'show', code: 1, message: 'Expired' })
  hasAdverts = false
  await expect(admob.loadRewarded('unit')).rejects.toMatchObject({ phase: 'load', code: 3 })
})
