import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { queryClient } from '#/backend/query-client'
import { VoteModel, type VotePortal } from '#/models/vote'

import { asyncVoteItemListProvider } from './candidate/vote-items'

const columns = 'id,main_image,title,start_at,stop_at,visible_at,vote_category,area,is_partnership,partner,reward(*)'

/** Votes of the picture portal are never deleted. */
async function fetchVoteDetail(voteId: number, portal: VotePortal): Promise<VoteModel | null> {
  const row = await query((db) =>
    (portal === 'vote' ? db.from('vote').select(columns).is('deleted_at', null) : db.from('pic_vote').select(columns))
      .eq('id', voteId)
      .maybeSingle(),
  )
  if (!row) return null
  const vote = VoteModel.fromJson(row)
  if (!vote.startAt || !vote.stopAt) throw new TypeError(`Vote ${voteId} has no start or no end`)
  return vote
}

/**
 * One vote with its rewards, or null if it is deleted or does not exist. A failed refetch keeps the cached vote.
 */
export const asyncVoteDetailProvider = (voteId: number, portal: VotePortal = 'vote') =>
  queryOptions({
    queryKey: ['asyncVoteDetailProvider', voteId, portal],
    queryFn: () => fetchVoteDetail(voteId, portal),
    structuralSharing: (before, after) =>
      before && after && VoteModel.equals(before as VoteModel, after as VoteModel) ? before : after,
  })

/** Refetches a vote and its candidates. Never rejects: resolves to whether both succeeded. */
export async function reloadVote(voteId: number, portal: VotePortal): Promise<boolean> {
  const providers = [asyncVoteDetailProvider(voteId, portal), asyncVoteItemListProvider(voteId, portal)]
  await Promise.all(providers.map(({ queryKey }) => queryClient.refetchQueries({ queryKey })))
  return providers.every(({ queryKey }) => queryClient.getQueryState(queryKey)?.status !== 'error')
}
