export { CommonMyPoint } from './CommonMyPoint'
export { refreshWallet, useWalletSummary, walletApplier, walletSummaryProvider } from './wallet-summary'
