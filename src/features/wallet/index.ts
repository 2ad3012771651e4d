export { openStore, openStoreOverPage } from './open-store'
export { refreshBalances, refreshBalancesOrNotify } from './refresh-balances'
export { refreshWallet, useWalletSummary, walletApplier, walletSummaryProvider } from './wallet-summary'
