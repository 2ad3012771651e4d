import { fetchFresh } from '#/backend/query-cache'
import { queryClient } from '#/backend/query-client'
import { refreshUserInfo } from '#/features/account'
import { errorMessageOf } from '#/ui/feedback/error-message'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

import { refreshWallet, walletSummaryProvider } from './wallet-summary'

/** Refetches all balances of the signed-in user: the wallet and those in the profile. Never rejects. */
export function refreshBalances(): Promise<void> {
  void refreshUserInfo()
  return refreshWallet()
}

/** For a refresh that the user has requested: shows an error if the wallet could not be refetched. */
export async function refreshBalancesOrNotify(): Promise<void> {
  void refreshUserInfo()
  const wallet = walletSummaryProvider()
  try {
    await fetchFresh(wallet)
  } catch (error) {
    // Without a cached balance, the wallet itself shows the error.
    if (queryClient.getQueryData(wallet.queryKey)) SnackbarUtil.showErrorSnackbar(errorMessageOf(error as Error))
  }
}
