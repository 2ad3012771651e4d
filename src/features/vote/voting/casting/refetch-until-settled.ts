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

/** Reads what a vote changes, and fails when any of it cannot be had. Answers whether it stays as it is. */
async function refetchVoteData(ballot: Ballot): Promise<boolean> {
  const { vote, portal } = ballot
  const userId = currentUserId()
  // Asked first: what counts after that may be missing in the answers.
  const isFinal = userId === null || (await isSettled(userId))
  await Promise.all([
    fetchFresh(userInfoProvider()),
    fetchFresh(walletSummaryProvider()),
    isForPartner(ballot) && fetchFresh(dailyVoteCountProvider(vote.id)),
    // It may have been ended early, or withdrawn.
    fetchFresh(asyncVoteDetailProvider(vote.id, portal)),
    fetchFresh(asyncVoteItemListProvider(vote.id, portal)),
  ])
  return isFinal
}

/** The same behind the person's back, until all is settled: without a network an old balance would stay on screen. */
export async function refetchUntilSettled(ballot: Ballot): Promise<void> {
  const userId = currentUserId()
  for (let wait = 1_000; currentUserId() === userId; wait = Math.min(2 * wait, 60_000)) {
    try {
      if (await refetchVoteData(ballot)) return
    } catch (error) {
      logger.warning('Balance and totals could not be read yet', error)
    }
    await pause(wait)
  }
}
