import { beforeEach, expect, test, vi } from 'vitest'

import { rpc, queryClient } from '#/backend'
import { currentUserId, signOut } from '#/backend/session'
import { openTestBackend, signInAs } from '#/backend/testing'
import { walletSummaryProvider } from '#/features/wallet'
import { setLanguage } from '#/l10n'
import { closeOverlays, overlaysProvider } from '#/navigation'

import { createAdmobClaim, type OwnedClaim } from '../watching/claims'
import { adRewardRecoveryProvider } from './recovery'
import { track } from './track'

const { world, network } = await openTestBackend()
await setLanguage('ko')

/** The network's server tells ours that the advert was seen to its end, or that it doubts that. */
const report = ({ claim }: OwnedClaim, isValid = true) =>
  world.fetch(
    new Request('http://local/fakes/adverts/watched', {
      method: 'POST',
      body: JSON.stringify({ claim: claim.signedToken, isValid }),
    }),
  )
const follow = ({ owner, claim }: OwnedClaim) => track(owner, claim.reference)
const dialogs = () => overlaysProvider.getState().entries.flatMap(({ kind, open }) => (open ? kind : []))
const shownCandy = () => queryClient.getQueryData(walletSummaryProvider().queryKey)?.cotton
const isChecking = () => adRewardRecoveryProvider.getState().checking.length > 0
const pending = () => localStorage.getItem(`pending_ad_rewards_v1:${currentUserId()}`)

beforeEach(async () => {
  await signOut()
  closeOverlays()
  await signInAs('poor@fans.test')
})

test('candy is shown once as soon as the network has reported, whatever gets lost on the way', async () => {
  const advert = await createAdmobClaim('unit')
  expect(pending()).toContain(advert.claim.reference.id)
  network.isCut = true
  const checks = [follow(advert), follow(advert)]
  await expect.poll(() => network.requests.at(-1)).toContain('get_ad_reward_status')
  expect(isChecking()).toBe(true)
  network.isCut = false
  vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('Busy', { status: 503 }))
  await report(advert)
  await Promise.all(checks)
  await follow(advert)
  expect([dialogs(), shownCandy(), isChecking()]).toEqual([['CandyRewardReceiptDialog'], 1n, false])
  // The server knows that the person knows, and the phone forgets.
  await expect.poll(pending).toBe('[]')
})

test('two rewards are shown one after the other, a refused one not at all', async () => {
  const adverts = [await createAdmobClaim('unit'), await createAdmobClaim('unit'), await createAdmobClaim('unit')]
  await Promise.all(adverts.map((advert, index) => report(advert, index > 0)))
  await Promise.all(adverts.map(follow))
  await expect.poll(dialogs).toEqual(['CandyRewardReceiptDialog'])
  closeOverlays()
  await expect.poll(dialogs).toEqual(['CandyRewardReceiptDialog'])
  closeOverlays()
  await expect.poll(pending).toBe('[]')
  expect(dialogs()).toEqual([])
})

test('nobody gets or sees the candy of somebody else', async () => {
  const advert = await createAdmobClaim('unit')
  const check = follow(advert)
  await signOut()
  await signInAs('longtime@fans.test')
  await report(advert)
  await check
  await follow(advert)
  expect([dialogs(), shownCandy()]).toEqual([[], undefined])
  expect(await rpc('get_wallet_summary')).toMatchObject({ cotton: '10' })
})

test('a reward that the network reports after the last status request shows in the balance', async () => {
  const { cotton } = (await rpc('get_wallet_summary')) as { cotton: string }
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const advert = await createAdmobClaim('unit')
  void follow(advert)
  const isCheckingLater = async () => (await vi.advanceTimersByTimeAsync(1_000), isChecking())
  await expect.poll(isCheckingLater, { interval: 10 }).toBe(false)
  await report(advert)
  await vi.advanceTimersByTimeAsync(60_000)
  // The fake clock would outrun the timeout of the wallet's request.
  vi.useRealTimers()
  await expect.poll(shownCandy).toBe(BigInt(cotton) + 1n)
  expect(dialogs()).toEqual([])
})
