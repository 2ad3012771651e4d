export { CommonMyPoint } from './CommonMyPoint'
export { openStore } from './open-store'
export {
  refreshWallet,
  refreshWalletOnResume,
  useWalletSummary,
  walletApplier,
  walletSummaryProvider,
} from './wallet-summary'
