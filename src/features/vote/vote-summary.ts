import { VoteModel } from '#/models/vote'

import { compareVoteItems } from './candidate/candidate'
import { LEADER_COUNT, cacheCardVoteItems } from './candidate/vote-items'
import { voteStateOf } from './vote-state'

/** What cards know of a vote. Its page begins with that, and takes votes before it has read the rest. */
export const VOTE_COLUMNS =
  'id,title,main_image,area,start_at,stop_at,vote_category,is_partnership,partner,reward(id,title)'

/**
 * Reads a vote that a list has asked for with its candidates, who go where all are. One that is to come brings everybody,
 * any other its leaders.
 */
export function parseVoteSummary(row: unknown, totalVotes?: number): VoteModel {
  const vote = VoteModel.fromJson(row)
  const items = vote.voteItem?.toSorted(compareVoteItems) ?? []
  cacheCardVoteItems(vote.id, voteStateOf(vote) === 'upcoming' ? items : items.slice(0, LEADER_COUNT), totalVotes)
  return { ...vote, voteItem: null }
}
