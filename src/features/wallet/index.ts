export { CommonMyPoint } from './CommonMyPoint'
export { openStore } from './open-store'
export { refreshWallet, useWalletSummary, walletApplier, walletSummaryProvider } from './wallet-summary'
