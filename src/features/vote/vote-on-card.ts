import { VoteModel } from '#/models/vote'

import { compareVoteItems } from './candidate/candidate'
import { putVoteItemsOnCard } from './candidate/vote-items'
import { voteStateOf } from './vote-state'

/** As many as a podium has places. */
export const LEADERS = 3

/**
 * Reads a vote that a list has asked for with its candidates, who go where all are. One that is to come brings everybody,
 * any other its leaders.
 */
export function readVoteOnCard(row: unknown, totalVotes?: number): VoteModel {
  const vote = VoteModel.fromJson(row)
  const items = vote.voteItem?.toSorted(compareVoteItems) ?? []
  putVoteItemsOnCard(vote.id, voteStateOf(vote) === 'upcoming' ? items : items.slice(0, LEADERS), totalVotes)
  return { ...vote, voteItem: null }
}
