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

/** The network whose ad or offerwall is loading. Only one at a time: the loading dialog covers the page. */
export const adLoadingStateProvider = create<{ readonly network: Network | null }>(() => ({ network: null }))

export const adLoadingDialog = overlay('AdLoadingDialog', () =>
  import('./AdLoadingDialog').then((module) => module.AdLoadingDialog),
)

/** In milliseconds. Some networks never respond, and the loading dialog would stay open. */
const TIMEOUT = 30_000

/**
 * Loads and shows an ad or an offerwall. The user can cancel it in the loading dialog, and sees the reason if it fails.
 * `loadAndShow` must not show anything after its signal has aborted.
 */
export async function runGuardedShow(
  network: Network,
  loadAndShow: (signal: AbortSignal) => Promise<void>,
): Promise<void> {
  if (!isLoggedIn()) return showRequireLoginDialog()
  if (adLoadingStateProvider.getState().network) return
  adLoadingStateProvider.setState({ network })
  const cancelled = show(adLoadingDialog()).then(() => 'cancelled' as const)
  const { serverName } = networks[network]
  const owner = currentUserId()
  /** Another user who has signed in since the tap must not see the result. */
  const isSameUser = () => currentUserId() === owner
  const controller = new AbortController()
  async function showIfAllowed() {
    const limit = serverName ? await checkAdsLimit(serverName) : 'allowed'
    controller.signal.throwIfAborted()
    if (limit === 'allowed') await loadAndShow(controller.signal)
    return limit
  }
  try {
    const result = await withTimeout(TIMEOUT, Promise.race([showIfAllowed(), cancelled]), 'Loading the ad timed out')
    if (result !== 'allowed' && result !== 'cancelled' && isSameUser()) void showAdsLimit(result)
  } catch (error) {
    // A deleted account has already been signed out, but its user must see why.
    if (isSameUser() || isAccountDeleted(error)) void showAdFailure(network, error)
  } finally {
    controller.abort()
    adLoadingStateProvider.setState({ network: null })
  }
}
