import { queryOptions } from '@tanstack/react-query'

import { publicQuery } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { TWO_MINUTES, queryClient } from '#/backend/query-client'
import { serverNow } from '#/backend/server-clock'
import type { VoteModel } from '#/models/vote'

import { totalOf } from '../../candidate/candidate'
import { CANDIDATE_COLUMNS, LEADER_COUNT, type VoteItems } from '../../candidate/vote-items'
import { parseVoteSummary, VOTE_COLUMNS } from '../../vote-summary'

const columns = `${VOTE_COLUMNS},vote_item(${CANDIDATE_COLUMNS}),all:vote_item!inner(vote_total,deleted_at)` as const

/** Fetches the ten running votes that end first. Deleted candidates do not count. */
export async function fetchActiveFeaturedVotes(call?: { signal: AbortSignal }): Promise<readonly VoteModel[]> {
  const rows = await publicQuery((db) =>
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
      .limit(LEADER_COUNT, { referencedTable: 'vote_item' })
      .order('stop_at')
      .limit(10),
  )
  // A newer request is in flight. A stale response must not revert the cards.
  call?.signal.throwIfAborted()
  return parseRows(rows, (row) =>
    parseVoteSummary(row, {
      isComplete: false,
      totalVotes: row.all.reduce((sum, item) => sum + (item.deleted_at ? 0 : (item.vote_total ?? 0)), 0),
    }),
  )
}

/** The leader's share of all votes, from 0 to 1. */
export const topShareOf = ({ items: [leader], totalVotes }: VoteItems): number =>
  leader && totalVotes > 0 ? totalOf(leader) / totalVotes : 0

/** In milliseconds: the longest delay of a browser's timer, 24.8 days. A longer wait takes several timers. */
const MAX_DELAY = 2 ** 31 - 1
const MIN_DELAY = 5000

/**
 * Returns the milliseconds from `time` until the next refetch: when the first vote ends. If the clock says that a vote has
 * ended which the server still lists, it waits as long again as the vote seems to be over.
 */
export function waitForFirstEnd(votes: readonly VoteModel[] = [], time: number): number | false {
  const waits = votes.map(({ stopAt }) => {
    const wait = Math.ceil((stopAt?.micros ?? 0) / 1000) - time
    return wait > 0 ? wait : Math.max(-wait, MIN_DELAY)
  })
  return waits.length > 0 && Math.min(...waits, MAX_DELAY)
}

/** The running votes on the home. Refetched when the first of them ends. */
export const asyncActiveFeaturedVotesProvider = queryOptions({
  queryKey: ['asyncActiveFeaturedVotesProvider'],
  queryFn: fetchActiveFeaturedVotes,
  gcTime: TWO_MINUTES,
  // A user who returns to the home sees the current leaders, but the first frame uses the prefetched data.
  staleTime: 5_000,
  refetchInterval: ({ state }) => waitForFirstEnd(state.data, serverNow().micros / 1000),
  refetchIntervalInBackground: true,
})

export const featuredVote = (voteId: number): VoteModel | undefined =>
  queryClient.getQueryData(asyncActiveFeaturedVotesProvider.queryKey)?.find(({ id }) => id === voteId)
