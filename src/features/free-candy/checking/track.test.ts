/*
 * Runs `track` against a test backend, from the network's report to the dialog, the balance and
 * the stored list. Each test creates its own claims, because `present-reward` remembers the
 * presented rewards for as long as the module lives. Claims are stored as pending when they are
 * created, so an empty list at the end shows that the acknowledgement went through.
 */
import { beforeEach, expect, test, vi } from 'vitest'

import { rpc, queryClient } from '#/backend'
import { currentUserId, signOut } from '#/backend/session'
import { openTestBackend, signInAs } from '#/backend/testing'
import { walletSummaryProvider } from '#/features/wallet'
import { setLanguage } from '#/l10n'
import { closeOverlays, overlaysProvider } from '#/navigation'

import { createClaim, type OwnedClaim } from '../watching/claims'
import { adRewardRecoveryProvider } from './recovery'
import { track } from './track'

const { world, network } = await openTestBackend()
await setLanguage('ko')

/** The network's server reports to ours that the ad was watched, or that the view was invalid. */
const report = ({ claim }: OwnedClaim, isValid = true) =>
  world.fetch(
    new Request('http://local/fakes/adverts/watched', {
      method: 'POST',
      body: JSON.stringify({ claim: claim.signedToken, isValid }),
    }),
  )
const trackClaim = ({ owner, claim }: OwnedClaim) => track(owner, claim.reference)
const dialogs = () => overlaysProvider.getState().entries.flatMap(({ kind, open }) => (open ? kind : []))
const shownBalance = () => queryClient.getQueryData(walletSummaryProvider().queryKey)?.cotton
const isChecking = () => adRewardRecoveryProvider.getState().checking.length > 0
const pending = () => localStorage.getItem(`pending_ad_rewards_v1:${currentUserId()}`)

beforeEach(async () => {
  await signOut()
  closeOverlays()
  await signInAs('poor@fans.test')
})

test('candy is shown once after the network has reported the view, despite network errors', async () => {
  const claimed = await createClaim('admob', 'unit')
  expect(pending()).toContain(claimed.claim.reference.id)
  network.isCut = true
  // The second call finds the reward in `checking` and resolves at once, so a single poll runs.
  const checks = [trackClaim(claimed), trackClaim(claimed)]
  // Waits until a request was made while the network is cut, so that the poll has to survive the
  // failure.
  await expect.poll(() => network.requests.at(-1)).toContain('get_ad_reward_status')
  expect(isChecking()).toBe(true)
  network.isCut = false
  vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('Busy', { status: 503 }))
  await report(claimed)
  await Promise.all(checks)
  // Polls again and gets the same decision, but the key is already in `presented`, so no second
  // dialog opens.
  await trackClaim(claimed)
  expect([dialogs(), shownBalance(), isChecking()]).toEqual([['CandyRewardReceiptDialog'], 1n, false])
  // The reward is removed after the server has received the acknowledgement.
  await expect.poll(pending).toBe('[]')
})

test('two rewards are shown sequentially, a denied one is not shown', async () => {
  const claims = [
    await createClaim('admob', 'unit'),
    await createClaim('admob', 'unit'),
    await createClaim('admob', 'unit'),
  ]
  // The first view is invalid, so that reward is denied; the other two are granted.
  await Promise.all(claims.map((claimed, index) => report(claimed, index > 0)))
  await Promise.all(claims.map(trackClaim))
  await expect.poll(dialogs).toEqual(['CandyRewardReceiptDialog'])
  closeOverlays()
  // The second dialog waits in `lastDialog` until the first is closed.
  await expect.poll(dialogs).toEqual(['CandyRewardReceiptDialog'])
  closeOverlays()
  await expect.poll(pending).toBe('[]')
  expect(dialogs()).toEqual([])
})

test('a user neither gets nor sees the candy of another user', async () => {
  const claimed = await createClaim('admob', 'unit')
  // The poll compares the user after each pause, so it ends once this user has signed out.
  const check = trackClaim(claimed)
  await signOut()
  await signInAs('longtime@fans.test')
  await report(claimed)
  await check
  // The owner is not signed in, so this returns before any request.
  await trackClaim(claimed)
  // The server has no such reward for this user, so that polling stops at once.
  const polls = () => network.requests.filter((request) => request.endsWith('get_ad_reward_status')).length
  const before = polls()
  await track(currentUserId()!, claimed.claim.reference)
  expect(polls()).toBe(before + 1)
  expect([dialogs(), shownBalance()]).toEqual([[], undefined])
  expect(await rpc('get_wallet_summary')).toMatchObject({ cotton: '10' })
})

test('a reward that the network reports after the last poll shows in the balance', async () => {
  const { cotton } = (await rpc('get_wallet_summary')) as { cotton: string }
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const claimed = await createClaim('admob', 'unit')
  // A faulty gateway's response does not end the polling.
  vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response(''))
  void trackClaim(claimed)
  // The delays add up to 0 + 1 + 2 + 4 + 8 + 15 + 30 = 60 seconds, so polling ends after about 60
  // of these steps.
  const isCheckingLater = async () => (await vi.advanceTimersByTimeAsync(1_000), isChecking())
  await expect.poll(isCheckingLater, { interval: 10 }).toBe(false)
  await report(claimed)
  // Fires the timer that `poll` sets when it gives up, which refreshes the wallet.
  await vi.advanceTimersByTimeAsync(60_000)
  // The fake clock would outrun the timeout of the wallet's request.
  vi.useRealTimers()
  await expect.poll(shownBalance).toBe(BigInt(cotton) + 1n)
  expect(dialogs()).toEqual([])
})
