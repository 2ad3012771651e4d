import { useUserInfo } from '#/features/account'
import { useWalletSummary } from '#/features/wallet'
import type { VotePortal } from '#/models/enumerations'

interface Balance {
  /** Undefined while it is not known. */
  readonly balance: bigint | undefined
  /** It could not be read. */
  readonly isMissing: boolean
}

/** What the person can vote with: all of the wallet, in the picture portal the profile's candy. */
export function useBalance(portal: VotePortal): Balance {
  const wallet = useWalletSummary()
  const profile = useUserInfo()
  if (portal === 'pic') {
    const { starCandy, starCandyBonus } = profile.data ?? {}
    const balance = profile.data === undefined ? undefined : BigInt((starCandy ?? 0) + (starCandyBonus ?? 0))
    return { balance, isMissing: balance === undefined && profile.isError }
  }
  const balance = wallet.data && wallet.data.star + wallet.data.bonus + wallet.data.cotton
  return { balance, isMissing: balance === undefined && wallet.isError }
}
