export { openStore, openStoreOverPage } from './open-store'
export { refreshBalances, refreshBalancesByHand } from './refresh-balances'
export { refreshWallet, useWalletSummary, walletApplier, walletSummaryProvider } from './wallet-summary'
