import { refreshUserInfo } from '#/features/account'

import { refreshWallet } from './wallet-summary'

/** What the person owns, wherever it is shown. */
export function refreshBalances(): Promise<void> {
  void refreshUserInfo()
  return refreshWallet()
}
