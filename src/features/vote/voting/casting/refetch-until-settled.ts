import { fetchFresh } from '#/backend/query-cache'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { userInfoProvider } from '#/features/account'
import { walletSummaryProvider } from '#/features/wallet'

import { asyncVoteItemListProvider } from '../../candidate/vote-items'
import { asyncVoteDetailProvider } from '../../vote-detail'
import { isForPartner, type Ballot } from '../ballot'
import { dailyVoteCountProvider } from '../partner-price'
import { isSettled } from './pending-votes'

/** Refetches all data that a vote changes. Rejects if a request fails. Resolves to whether the data is final. */
async function refetchVoteData(ballot: Ballot, hasCounted: boolean): Promise<boolean> {
  const { vote, portal } = ballot
  const userId = currentUserId()
  // Checked before the requests: a vote that counts later may be missing in their responses.
  const isFinal = hasCounted || userId === null || (await isSettled(userId))
  await Promise.all([
    fetchFresh(userInfoProvider()),
    fetchFresh(walletSummaryProvider()),
    isForPartner(ballot) && fetchFresh(dailyVoteCountProvider(vote.id)),
    // The vote may have been ended early or deleted.
    fetchFresh(asyncVoteDetailProvider(vote.id, portal)),
    fetchFresh(asyncVoteItemListProvider(vote.id, portal)),
  ])
  return isFinal
}

/**
 * Repeats with exponential back-off until the data is final or another user signs in. After a vote that has counted, the
 * first response is final. Never rejects.
 */
export async function refetchUntilSettled(ballot: Ballot, { hasCounted }: { hasCounted: boolean }): Promise<void> {
  const userId = currentUserId()
  for (let delay = 1_000; currentUserId() === userId; delay = Math.min(2 * delay, 60_000)) {
    try {
      if (await refetchVoteData(ballot, hasCounted)) return
    } catch (error) {
      logger.warning('Refetching balance and totals failed, retrying', error)
    }
    await pause(delay)
  }
}
