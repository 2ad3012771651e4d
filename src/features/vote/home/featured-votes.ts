import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { now } from '#/core/date-time'
import { VoteModel } from '#/models/vote'

import { totalOf } from '../detail/vote-items'
import { KEPT_FOR, reported } from './reported'

export interface FeaturedVoteEntry {
  /** Its only candidate is the leader. */
  readonly vote: VoteModel
  readonly totalVotes: number
}

const columns =
  'id,title,vote_category,stop_at,vote_item!inner(id,vote_id,vote_total,artist(id,name,image),artist_group(id,name,image))'

/** The ten running votes that end first. Who no longer takes part neither leads nor counts. */
export async function fetchActiveFeaturedVotes(): Promise<readonly FeaturedVoteEntry[]> {
  const rows = await query((db) =>
    db
      .from('vote')
      .select(columns)
      .lt('visible_at', 'now()')
      .lt('start_at', 'now()')
      .gt('stop_at', 'now()')
      .is('deleted_at', null)
      .is('vote_item.deleted_at', null)
      .order('vote_total', { referencedTable: 'vote_item', ascending: false, nullsFirst: false })
      .order('id', { referencedTable: 'vote_item' })
      .limit(1, { referencedTable: 'vote_item' })
      .order('stop_at')
      .limit(10),
  )
  const votes = rows.map(VoteModel.fromJson)
  const totals = await fetchTotals(votes.map(({ id }) => id))
  return votes.map((vote) => ({ vote, totalVotes: totals.get(vote.id) ?? 0 }))
}

async function fetchTotals(voteIds: readonly number[]): Promise<ReadonlyMap<number, number>> {
  const totals = new Map<number, number>()
  if (voteIds.length === 0) return totals
  const rows = await query((db) =>
    db.from('vote_item').select('vote_id,vote_total').in('vote_id', voteIds).is('deleted_at', null),
  )
  for (const { vote_id, vote_total } of rows) totals.set(vote_id, (totals.get(vote_id) ?? 0) + (vote_total ?? 0))
  return totals
}

/** The leader's part of all votes, from 0 to 1. */
export function topShareOf({ vote, totalVotes }: FeaturedVoteEntry): number {
  const leader = vote.voteItem?.[0]
  return leader && totalVotes > 0 ? totalOf(leader) / totalVotes : 0
}

/** The longest time that a browser's timer can hold, 24.8 days: a longer wait is made of several. */
const LONGEST_WAIT = 2 ** 31 - 1

/** Milliseconds from `time` until the first of the votes ends, or part of the way there. */
export function waitForFirstEnd(entries: readonly FeaturedVoteEntry[] = [], time: number): number | false {
  const waits = entries.map(({ vote }) => Math.ceil((vote.stopAt?.micros ?? 0) / 1000) - time)
  const first = Math.min(...waits.filter((wait) => wait > 0))
  return first === Infinity ? false : Math.min(first, LONGEST_WAIT)
}

/** The running votes in front of the home. A vote that ends makes room for the next one at that moment. */
export const asyncActiveFeaturedVotesProvider = queryOptions({
  queryKey: ['asyncActiveFeaturedVotesProvider'],
  queryFn: () => reported(fetchActiveFeaturedVotes),
  gcTime: KEPT_FOR,
  staleTime: ({ state }) => waitForFirstEnd(state.data, state.dataUpdatedAt) || Infinity,
  refetchInterval: ({ state }) => waitForFirstEnd(state.data, now().micros / 1000),
  refetchIntervalInBackground: true,
})
