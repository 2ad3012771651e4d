export { CommonMyPoint } from './CommonMyPoint'
export { openStore, openStoreOverPage } from './open-store'
export { refreshBalances, refreshBalancesByHand } from './refresh-balances'
export {
  refreshWallet,
  refreshWalletOnResume,
  useWalletSummary,
  walletApplier,
  walletSummaryProvider,
} from './wallet-summary'
