import { queryOptions, useQuery } from '@tanstack/react-query'

import { BackendError, query } from '#/backend'
import { fetchFresh } from '#/backend/query-cache'
import { ALWAYS_STALE, UNTIL_SIGN_OUT, queryClient } from '#/backend/query-client'
import { serverNow } from '#/backend/server-clock'
import { currentUserId, useUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { WalletSummaryModel } from '#/models/wallet-summary'

const timeLimit = 6_000

/** The wallet of nobody. Its time lies before every other, so that whatever the server says replaces it. */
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
    const ask = (signal: AbortSignal) => query((db) => db.rpc('get_wallet_summary').abortSignal(signal))
    const snapshot = await withTimeout(timeLimit, ask, 'The wallet did not answer')
    return WalletSummaryModel.fromJson(snapshot)
  } catch (error) {
    if (error instanceof BackendError && error.code === 'P0001' && error.message === 'WALLET_UNAUTHENTICATED') {
      return emptyWallet
    }
    throw error
  }
}

/** Answers overtake each other: the latest snapshot stays, however late an older one comes. */
function keepNewest(held: unknown, next: unknown): unknown {
  const [before, after] = [held, next] as [WalletSummaryModel | undefined, WalletSummaryModel]
  return before && before.snapshotAt.micros > after.snapshotAt.micros ? before : after
}

const COOLDOWN = 60_000
/** No timer waits longer than 24 days: it would ring at once, again and again. */
const MAX_DELAY = 86_400_000

/** Milliseconds until a wallet on screen is read again: as cotton candy expires, and soon where that was in vain. */
function waitForChange(wallet: WalletSummaryModel | undefined): number | false {
  if (!wallet) return COOLDOWN
  const { cottonNextExpiresAt } = wallet
  if (!cottonNextExpiresAt) return false
  // The server's clock is known to the second.
  const rest = Math.ceil((cottonNextExpiresAt.micros - serverNow().micros) / 1_000) + 1_000
  return rest > 0 ? Math.min(rest, MAX_DELAY) : COOLDOWN
}

/** The candy of the person who is signed in; everyone has an entry of their own. */
export const walletSummaryProvider = (userId = currentUserId()) =>
  queryOptions({
    queryKey: ['walletSummaryProvider', userId],
    queryFn: fetchWalletSummary,
    structuralSharing: keepNewest,
    retry: 1,
    retryDelay: 400,
    gcTime: UNTIL_SIGN_OUT,
    refetchInterval: ({ state }) => waitForChange(state.data),
    ...(userId === null && { initialData: emptyWallet }),
  })

export const useWalletSummary = () => useQuery(walletSummaryProvider(useUserId()))

/**
 * Takes the snapshots that a call about money answers with. Make one right before the call: it belongs to the person
 * who is signed in now, and what comes after they have left is dropped.
 */
export function walletApplier(): (snapshot: WalletSummaryModel) => void {
  const userId = currentUserId()
  return (snapshot) => {
    if (userId === null || userId !== currentUserId()) logger.info('A wallet arrived after its owner had left')
    else queryClient.setQueryData(walletSummaryProvider(userId).queryKey, snapshot)
  }
}

let lastReturn: { readonly userId: string; readonly time: number } | undefined

/** By the difference alone: after the clock was set back three hours nothing waits three hours. */
const isRecent = (userId: string) => lastReturn?.userId === userId && Math.abs(Date.now() - lastReturn.time) < COOLDOWN

/** Candy also moves elsewhere: on another phone, by an advert's company, by the calendar. Once a minute is enough. */
export async function refreshWalletOnResume(): Promise<void> {
  const userId = currentUserId()
  const wallet = walletSummaryProvider(userId)
  const isWanted = queryClient.getQueryState(wallet.queryKey) !== undefined
  if (userId === null || !isWanted || isRecent(userId)) return
  await queryClient.fetchQuery({ ...wallet, staleTime: ALWAYS_STALE })
  lastReturn = { userId, time: Date.now() }
}

/** Asks the server anew. What is shown stays when that fails. */
export async function refreshWallet(): Promise<void> {
  try {
    await fetchFresh(walletSummaryProvider())
  } catch (error) {
    logger.warning('The wallet could not be refreshed', error)
  }
}
