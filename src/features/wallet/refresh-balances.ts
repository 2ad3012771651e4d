import { readAnew } from '#/backend/known'
import { queryClient } from '#/backend/query-client'
import { refreshUserInfo } from '#/features/account'
import { reasonOf } from '#/ui/notices/reason-of'
import { SnackbarUtil } from '#/ui/notices/SnackbarUtil'

import { refreshWallet, walletSummaryProvider } from './wallet-summary'

/** What the person owns, wherever it is shown. */
export function refreshBalances(): Promise<void> {
  void refreshUserInfo()
  return refreshWallet()
}

/** The same for somebody who asks for it: they hear when what they see is no newer than before. */
export async function refreshBalancesByHand(): Promise<void> {
  void refreshUserInfo()
  const wallet = walletSummaryProvider()
  try {
    await readAnew(wallet)
  } catch (error) {
    // Where no balance stands yet, its place tells.
    if (queryClient.getQueryData(wallet.queryKey)) SnackbarUtil.showErrorSnackbar(reasonOf(error as Error))
  }
}
