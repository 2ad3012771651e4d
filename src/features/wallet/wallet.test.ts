/*
 * Runs the wallet cache against a test backend whose requests are recorded and whose network can
 * be cut. The tests sign a user in, subscribe to the wallet as a screen does, then push snapshots
 * through `walletApplier` or refetch, and check which balance stays visible. All of them share one
 * `queryClient` and one session. The last test pages through the star candy history instead.
 */
import { environmentManager, InfiniteQueryObserver, QueryObserver } from '@tanstack/react-query'
import { beforeEach, expect, test, vi } from 'vitest'

import { queryClient } from '#/backend'
import { signOut } from '#/backend/session'
import { openTestBackend, signInAs } from '#/backend/testing'
import { WalletSummaryModel } from '#/models/wallet-summary'

import { currencyHistoryProvider } from './history/currency-history'
import { refreshWallet, refreshWalletOnResume, walletApplier, walletSummaryProvider } from './wallet-summary'

const { network } = await openTestBackend()

/** A wallet snapshot as in a response of the server. */
const snapshot = (star: string, time: string) =>
  WalletSummaryModel.fromJson({
    contract_version: 'wallet.v1',
    star,
    bonus: '0',
    cotton: '0',
    cotton_expiring_amount: '0',
    cotton_next_expires_at: null,
    snapshot_at: time,
  })

/** Subscribes to the wallet like a screen. Resolves to a function that returns the visible star candy. */
async function showWallet() {
  // The query key holds the user who is signed in at this moment, so the observer stays with that
  // user's wallet after a change of user.
  const observer = new QueryObserver(queryClient, walletSummaryProvider())
  // An observer without a subscriber neither fetches nor sets its refetch timer.
  observer.subscribe(() => {})
  await expect.poll(() => observer.getCurrentResult().isSuccess).toBe(true)
  // Reads the result at each call, so the same function also sees snapshots that arrive later.
  return () => observer.getCurrentResult().data?.star
}

// `lastRefresh` in the wallet module is not reset here. The resume test relies on no earlier test
// having refreshed the same user on resume.
beforeEach(async () => {
  network.isCut = false
  await signOut()
  queryClient.clear()
})

test('an older snapshot never replaces a newer one', async () => {
  await signInAs('rich@fans.test')
  const star = await showWallet()
  expect(star()).toBe(128_450n)
  const apply = walletApplier()
  apply(snapshot('7', '2099-01-01T00:00:00Z'))
  // One microsecond older than the cached snapshot, so `keepNewest` drops it.
  apply(snapshot('8', '2098-12-31T23:59:59.999999Z'))
  expect(star()).toBe(7n)
  await refreshWallet()
  expect(star()).toBe(7n)
  // At an equal time the later arrival wins, because only a strictly older snapshot is dropped.
  apply(snapshot('9', '2099-01-01T00:00:00Z'))
  expect(star()).toBe(9n)
})

test('a snapshot that arrives after its user has signed out is dropped', async () => {
  const rich = await signInAs('rich@fans.test')
  // Binds the snapshots to this user, so it must run before signing out.
  const apply = walletApplier()
  await refreshWallet()
  await signOut()
  expect(queryClient.getQueryData(walletSummaryProvider(rich).queryKey)).toBeUndefined()
  const signedOut = await showWallet()
  apply(snapshot('7', '2099-01-01T00:00:00Z'))
  expect(signedOut()).toBe(0n)
  await signInAs('poor@fans.test')
  const star = await showWallet()
  // Somebody is signed in again, but the user ID differs from the bound one, so the snapshot is
  // still dropped.
  apply(snapshot('7', '2099-01-01T00:00:00Z'))
  expect(star()).toBe(3n)
})

test('a refresh without a network keeps the balance', async () => {
  await signInAs('rich@fans.test')
  const star = await showWallet()
  network.isCut = true
  await refreshWallet()
  expect(star()).toBe(128_450n)
})

test('refetches the balance when the application resumes, at most once a minute', async () => {
  // Only `Date` is faked: it stands still between the steps, while polling and request timeouts
  // run in real time.
  vi.useFakeTimers({ toFake: ['Date'] })
  const requests = () => network.requests.filter((request) => request.endsWith('get_wallet_summary')).length
  await signInAs('rich@fans.test')
  await showWallet()
  const minute = 60_000
  // Each step moves the clock on from the previous one. 55 seconds after a refresh is within the
  // cooldown; 5 more make exactly 60, which no longer is.
  for (const [passed, isRefetched] of [
    [0, true],
    [minute - 5_000, false],
    [5_000, true],
    // The clock was set back.
    [-180 * minute, true],
  ] as const) {
    const before = requests()
    vi.setSystemTime(Date.now() + passed)
    await refreshWalletOnResume()
    expect([passed, requests() > before]).toEqual([passed, isRefetched])
  }

  await signInAs('poor@fans.test')
  network.isCut = true
  // The failed fetch leaves a query without data. That counts as shown before, and the cooldown
  // belongs to the other user, so the resume refetches.
  await refreshWallet()
  network.isCut = false
  await refreshWalletOnResume()
  expect(queryClient.getQueryData(walletSummaryProvider().queryKey)?.star).toBe(3n)
  vi.useRealTimers()
})

test('an open screen refetches the wallet when candy expires at midnight', async () => {
  await signInAs('rich@fans.test')
  await refreshWallet()
  const midnight = queryClient.getQueryData(walletSummaryProvider().queryKey)!.cottonNextExpiresAt!
  // Without a `window`, TanStack Query takes this for a server and sets no timers.
  environmentManager.setIsServer(() => false)
  // Must precede `showWallet`, so that the observer's refetch timer is a fake one. `setTimeout`
  // stays real for polling.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await showWallet()
  const requests = () => network.requests.filter((request) => request.endsWith('get_wallet_summary')).length
  const before = requests()
  // The timer fires a second after the expiry. If that is 2 hours away, it waits 7,201 seconds and
  // this advances 7,203: enough for one refetch, not for two.
  vi.advanceTimersByTime(midnight.micros / 1_000 - Date.now() + 3_000)
  await expect.poll(requests).toBe(before + 1)
  vi.useRealTimers()
})

test('the history loads page by page and has no duplicates', async () => {
  await signInAs('rich@fans.test')
  const history = new InfiniteQueryObserver(queryClient, currencyHistoryProvider('STAR_CANDY'))
  history.subscribe(() => {})
  await expect.poll(() => history.getCurrentResult().isSuccess).toBe(true)
  // Read before the next page is fetched, since the result afterwards describes the longer list.
  const { hasNextPage } = history.getCurrentResult()
  const { data } = await history.fetchNextPage()
  const ids = data?.pages.flat().map(({ id }) => id) ?? []
  expect([hasNextPage, ids.length > 20, new Set(ids).size]).toEqual([true, true, ids.length])
})
