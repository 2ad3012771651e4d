import { VoteModel } from '#/models/vote'

import { compareVoteItems } from './candidate/candidate'
import { LEADER_COUNT, cacheCardVoteItems } from './candidate/vote-items'
import { voteStateOf } from './vote-state'

/** The columns for cards. The vote page shows them, and accepts votes, while the rest loads. */
export const VOTE_COLUMNS =
  'id,title,main_image,area,start_at,stop_at,vote_category,is_partnership,partner,reward(id,title)'

interface RequestedCandidates {
  /** Whether the list has asked for all candidates, not only for the leaders. */
  readonly isComplete: boolean
  readonly totalVotes?: number
}

/**
 * Parses a vote that a list has fetched. Stores its candidates in the shared cache (`vote-items`), not in the vote. The card
 * of an upcoming vote shows all of them, any other card only the leaders.
 */
export function parseVoteSummary(
  row: { readonly vote_item: readonly unknown[] },
  { isComplete, totalVotes }: RequestedCandidates,
): VoteModel {
  const vote = VoteModel.fromJson(row)
  const items = vote.voteItem?.toSorted(compareVoteItems) ?? []
  const showsAll = isComplete && voteStateOf(vote) === 'upcoming'
  cacheCardVoteItems(vote.id, {
    items: showsAll ? items : items.slice(0, LEADER_COUNT),
    // The rows decide: `items` lacks invalid candidates.
    isPartial: !showsAll && row.vote_item.length >= LEADER_COUNT,
    totalVotes,
  })
  return { ...vote, voteItem: null }
}
