import { useUserInfo } from '#/features/account'
import { useWalletSummary } from '#/features/wallet'
import type { VotePortal } from '#/models/enumerations'

/** What the person can vote with: all of the wallet, in the picture portal the profile's candy. Undefined while unknown. */
export function useBalance(portal: VotePortal): bigint | undefined {
  const { data: wallet } = useWalletSummary()
  const { data: profile } = useUserInfo()
  if (portal === 'vote') return wallet && wallet.star + wallet.bonus + wallet.cotton
  return profile === undefined ? undefined : BigInt((profile?.starCandy ?? 0) + (profile?.starCandyBonus ?? 0))
}
