import { queryClient } from '#/backend/query-client'

import { asyncVoteItemListProvider, shownVoteTotal, updateVoteTotal } from '../../detail/vote-items'
import type { Ballot } from '../ballot'

/**
 * Adds the votes to what the ranking shows at this moment. Answers how to take them off again, which does nothing once
 * the ranking shows another total: that one came from the server.
 */
export function raiseTotal({ vote, voteItem, portal }: Ballot, amount: bigint): () => void {
  const before = shownVoteTotal(vote.id, portal, voteItem.id)
  if (before === undefined) return () => {}
  const raised = before + Number(amount)
  updateVoteTotal(vote.id, portal, voteItem.id, raised)
  return () => {
    if (shownVoteTotal(vote.id, portal, voteItem.id) !== raised) return
    updateVoteTotal(vote.id, portal, voteItem.id, before)
  }
}

/** Totals only grow, so a larger one on screen is newer than this answer, however late it comes. */
export function showCountedTotal({ vote, voteItem, portal }: Ballot, total: number): void {
  const shown = shownVoteTotal(vote.id, portal, voteItem.id) ?? 0
  if (total > shown) updateVoteTotal(vote.id, portal, voteItem.id, total)
  // Published in any case: totals that were read before the vote counted then know that they are old.
  queryClient.setQueryData(asyncVoteItemListProvider(vote.id, portal).queryKey, (items) => items)
}
