import type { FetchQueryOptions, QueryKey } from '@tanstack/react-query'

import { queryClient } from '#/backend/query-client'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { userInfoProvider } from '#/features/account'
import { walletSummaryProvider } from '#/features/wallet'

import { asyncVoteItemListProvider } from '../detail/vote-items'
import type { Ballot } from './ballot'

/** People whose last vote got no answer, until their balance and the totals have been read again. */
export const unsettled = new Set<string>()

/** As it is on the server now: an answer that is on its way may be from before the vote. */
async function readNow<Value, Key extends QueryKey>(provider: FetchQueryOptions<Value, Error, Value, Key>) {
  await queryClient.cancelQueries({ queryKey: provider.queryKey })
  await queryClient.fetchQuery({ ...provider, staleTime: 0 })
}

/** For what the person does not wait for: when it fails, what is shown stays. */
export const behind = (reading: Promise<void>): void =>
  void reading.catch((error: unknown) => logger.warning('Balance and totals could not be read', error))

export const readBalance = ({ portal }: Ballot): Promise<void> =>
  portal === 'pic' ? readNow(userInfoProvider()) : readNow(walletSummaryProvider())

/** Reads what a vote changes, and fails when any of it cannot be had. */
export async function readAgain(ballot: Ballot): Promise<void> {
  const userId = currentUserId()
  await Promise.all([readBalance(ballot), readNow(asyncVoteItemListProvider(ballot.vote.id, ballot.portal))])
  if (userId) unsettled.delete(userId)
}
