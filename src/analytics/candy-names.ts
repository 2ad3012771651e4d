import type { WalletCurrency } from '#/models/wallet-summary'

/** The names of the candies in analytics. */
export const candyNames: Readonly<Record<WalletCurrency, string>> = {
  STAR_CANDY: '스타캔디',
  BONUS_STAR_CANDY: '보너스 스타캔디',
  COTTON_CANDY: '코튼캔디',
}
