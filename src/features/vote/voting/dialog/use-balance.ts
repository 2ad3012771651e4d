import { useServerTime } from '#/backend/use-server-time'
import { useUserInfo } from '#/features/account'
import { useWalletSummary } from '#/features/wallet'
import type { VotePortal } from '#/models/vote'
import { totalCandy } from '#/models/wallet-summary'

interface Balance {
  /** Undefined while loading. */
  readonly balance: bigint | undefined
  /** Defined after a failure. */
  readonly retry: (() => void) | undefined
}

/** The candy that the user can vote with: the whole wallet, or the profile's candy in the picture portal. */
export function useBalance(portal: VotePortal): Balance {
  const wallet = useWalletSummary()
  const profile = useUserInfo()
  const { isError, isFetching, refetch } = portal === 'pic' ? profile : wallet
  const { starCandy, starCandyBonus } = profile.data ?? {}
  const candy = profile.data === undefined ? undefined : BigInt((starCandy ?? 0) + (starCandyBonus ?? 0))
  // Subtracts cotton candy that has expired since the wallet was fetched.
  const { cottonNextExpiresAt: expiry, cottonExpiringAmount = 0n } = wallet.data ?? {}
  const expired = useServerTime([expiry]).micros >= (expiry?.micros ?? Infinity) ? cottonExpiringAmount : 0n
  const balance = portal === 'pic' ? candy : wallet.data && totalCandy(wallet.data) - expired
  return { balance, retry: balance === undefined && isError && !isFetching ? () => void refetch() : undefined }
}
