import { queryOptions, useQuery } from '@tanstack/react-query'

import { BackendError, query } from '#/backend'
import { fetchFresh } from '#/backend/query-cache'
import { ALWAYS_STALE, UNTIL_SIGN_OUT, queryClient } from '#/backend/query-client'
import { serverNow } from '#/backend/server-clock'
import { currentUserId, useUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { WalletSummaryModel } from '#/models/wallet-summary'

/** In milliseconds. */
const TIMEOUT = 6_000

/** The wallet while no user is signed in. Any snapshot of the server is newer and replaces it. */
const emptyWallet: WalletSummaryModel = {
  contractVersion: 'wallet.v1',
  star: 0n,
  bonus: 0n,
  cotton: 0n,
  cottonExpiringAmount: 0n,
  cottonNextExpiresAt: null,
  snapshotAt: { micros: 0, isUtc: true },
}

async function fetchWalletSummary(): Promise<WalletSummaryModel> {
  try {
    const request = (signal: AbortSignal) => query((db) => db.rpc('get_wallet_summary').abortSignal(signal))
    const snapshot = await withTimeout(TIMEOUT, request, 'get_wallet_summary timed out')
    return WalletSummaryModel.fromJson(snapshot)
  } catch (error) {
    if (error instanceof BackendError && error.code === 'P0001' && error.message === 'WALLET_UNAUTHENTICATED') {
      return emptyWallet
    }
    throw error
  }
}

/** Ignores a stale response: an older snapshot never replaces a newer one. */
function keepNewest(cached: unknown, next: unknown): unknown {
  const [before, after] = [cached, next] as [WalletSummaryModel | undefined, WalletSummaryModel]
  return before && before.snapshotAt.micros > after.snapshotAt.micros ? before : after
}

/** In milliseconds. */
const COOLDOWN = 60_000
/** A day, in milliseconds. A timer of more than 24 days overflows and fires at once. */
const MAX_DELAY = 86_400_000

/**
 * Returns the milliseconds until a visible wallet is refetched, which is when the next cotton candy expires. Returns a
 * minute if there is no wallet yet, or if it still has candy that should have expired.
 */
function refetchDelay(wallet: WalletSummaryModel | undefined): number | false {
  if (!wallet) return COOLDOWN
  const { cottonNextExpiresAt } = wallet
  if (!cottonNextExpiresAt) return false
  // A second later, because `serverNow` is only accurate to a second.
  const delay = Math.ceil((cottonNextExpiresAt.micros - serverNow().micros) / 1_000) + 1_000
  return delay > 0 ? Math.min(delay, MAX_DELAY) : COOLDOWN
}

/** The candy balances of the signed-in user. */
export const walletSummaryProvider = (userId = currentUserId()) =>
  queryOptions({
    queryKey: ['walletSummaryProvider', userId],
    queryFn: fetchWalletSummary,
    structuralSharing: keepNewest,
    retry: 1,
    retryDelay: 400,
    gcTime: UNTIL_SIGN_OUT,
    refetchInterval: ({ state }) => refetchDelay(state.data),
    ...(userId === null && { initialData: emptyWallet }),
  })

export const useWalletSummary = () => useQuery(walletSummaryProvider(useUserId()))

/**
 * Returns a function that caches the wallet snapshot of a response, for example to a vote. Call `walletApplier` before
 * the request: a snapshot that arrives after the user has signed out is dropped.
 */
export function walletApplier(): (snapshot: WalletSummaryModel) => void {
  const userId = currentUserId()
  return (snapshot) => {
    if (userId === null || userId !== currentUserId())
      logger.info('Dropped the wallet snapshot of a user who has signed out')
    else queryClient.setQueryData(walletSummaryProvider(userId).queryKey, snapshot)
  }
}

let lastRefresh: { readonly userId: string; readonly time: number } | undefined

/** `Math.abs`, because the phone's clock can be set back: the cooldown must not last until it has caught up. */
const isOnCooldown = (userId: string) =>
  lastRefresh?.userId === userId && Math.abs(Date.now() - lastRefresh.time) < COOLDOWN

/**
 * Refetches a wallet that was shown before, at most once a minute. The balance also changes outside the application: on
 * another phone, by the report of an ad network, or when candy expires.
 */
export async function refreshWalletOnResume(): Promise<void> {
  const userId = currentUserId()
  const wallet = walletSummaryProvider(userId)
  const wasShown = queryClient.getQueryState(wallet.queryKey) !== undefined
  if (userId === null || !wasShown || isOnCooldown(userId)) return
  await queryClient.fetchQuery({ ...wallet, staleTime: ALWAYS_STALE })
  lastRefresh = { userId, time: Date.now() }
}

/** Refetches the wallet. Never rejects: after a failure the cached balance stays. */
export async function refreshWallet(): Promise<void> {
  try {
    await fetchFresh(walletSummaryProvider())
  } catch (error) {
    logger.warning('Refreshing the wallet failed', error)
  }
}
