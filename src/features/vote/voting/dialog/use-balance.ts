import { useServerTime } from '#/backend/use-server-time'
import { useUserInfo } from '#/features/account'
import { useWalletSummary } from '#/features/wallet'
import type { VotePortal } from '#/models/vote'
import { totalCandy } from '#/models/wallet-summary'

interface Balance {
  /** Undefined while it is not known. */
  readonly balance: bigint | undefined
  /** Reads it again; there when it could not be read. */
  readonly retry: (() => void) | undefined
}

/** What the person can vote with: all of the wallet, in the picture portal the profile's candy. */
export function useBalance(portal: VotePortal): Balance {
  const wallet = useWalletSummary()
  const profile = useUserInfo()
  const { isError, isFetching, refetch } = portal === 'pic' ? profile : wallet
  const { starCandy, starCandyBonus } = profile.data ?? {}
  const candy = profile.data === undefined ? undefined : BigInt((starCandy ?? 0) + (starCandyBonus ?? 0))
  // Cotton candy goes at midnight, also before the wallet has been read anew.
  const { cottonNextExpiresAt: expiry, cottonExpiringAmount = 0n } = wallet.data ?? {}
  const expired = useServerTime([expiry]).micros >= (expiry?.micros ?? Infinity) ? cottonExpiringAmount : 0n
  const balance = portal === 'pic' ? candy : wallet.data && totalCandy(wallet.data) - expired
  return { balance, retry: balance === undefined && isError && !isFetching ? () => void refetch() : undefined }
}
