import { create } from 'zustand'

import { isAccountDeleted } from '#/backend'
import { currentUserId } from '#/backend/session'
import { withTimeout } from '#/core/timeout'
import { isLoggedIn, showRequireLoginDialog } from '#/features/account'
import { overlay, show } from '#/navigation'

import { networks, type Network } from '../station/networks'
import { showAdFailure } from './ad-failure'
import { checkAdsLimit } from './ads-count'
import { showAdsLimit } from './AdsLimitNotice'

/** The network that is getting something on screen. One at a time: nothing else can be touched meanwhile. */
export const adLoadingStateProvider = create<{ readonly network: Network | null }>(() => ({ network: null }))

export const adLoadingDialog = overlay('AdLoadingDialog', () =>
  import('./AdLoadingDialog').then((module) => module.AdLoadingDialog),
)

/** Some services never answer, and would keep the application locked. */
const TIMEOUT = 30_000

/**
 * From the tap until an advert or a wall of missions is on screen, or the person knows why none comes or has given up
 * waiting. What `bring` has not shown when its signal ends is not to be shown any more, and so costs and pays nothing.
 */
export async function runGuardedShow(network: Network, bring: (signal: AbortSignal) => Promise<void>): Promise<void> {
  if (!isLoggedIn()) return showRequireLoginDialog()
  if (adLoadingStateProvider.getState().network) return
  adLoadingStateProvider.setState({ network })
  const hasLeft = show(adLoadingDialog()).then(() => 'left' as const)
  const { serverName } = networks[network]
  const owner = currentUserId()
  /** Whoever has signed in meanwhile has asked for nothing, and is told nothing. */
  const isStillHere = () => currentUserId() === owner
  const wait = new AbortController()
  async function ask() {
    const limit = serverName ? await checkAdsLimit(serverName) : 'allowed'
    wait.signal.throwIfAborted()
    if (limit === 'allowed') await bring(wait.signal)
    return limit
  }
  try {
    const answer = await withTimeout(TIMEOUT, Promise.race([ask(), hasLeft]), 'Nothing came in time')
    if (answer !== 'allowed' && answer !== 'left' && isStillHere()) void showAdsLimit(answer)
  } catch (error) {
    // Whose account is gone is signed out by now, and hears why.
    if (isStillHere() || isAccountDeleted(error)) void showAdFailure(network, error)
  } finally {
    wait.abort()
    adLoadingStateProvider.setState({ network: null })
  }
}
