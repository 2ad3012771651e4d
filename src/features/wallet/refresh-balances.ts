import { fetchFresh } from '#/backend/query-cache'
import { queryClient } from '#/backend/query-client'
import { refreshUserInfo } from '#/features/account'
import { errorMessageOf } from '#/ui/feedback/error-message'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

import { refreshWallet, walletSummaryProvider } from './wallet-summary'

/** What the person owns, wherever it is shown. */
export function refreshBalances(): Promise<void> {
  void refreshUserInfo()
  return refreshWallet()
}

/** The same for somebody who asks for it: they hear when what they see is no newer than before. */
export async function refreshBalancesOrNotify(): Promise<void> {
  void refreshUserInfo()
  const wallet = walletSummaryProvider()
  try {
    await fetchFresh(wallet)
  } catch (error) {
    // Where no balance stands yet, its place tells.
    if (queryClient.getQueryData(wallet.queryKey)) SnackbarUtil.showErrorSnackbar(errorMessageOf(error as Error))
  }
}
