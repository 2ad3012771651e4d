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

/** The ten running votes that end first. Who no longer takes part neither leads nor counts. */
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
  // They were asked for again meanwhile: cards must not go back to what this answer says.
  call?.signal.throwIfAborted()
  return parseRows(rows, (row) =>
    parseVoteSummary(
      row,
      row.all.reduce((sum, item) => sum + (item.deleted_at ? 0 : (item.vote_total ?? 0)), 0),
    ),
  )
}

/** The leader's part of all votes, from 0 to 1. */
export const topShareOf = ({ items: [leader], totalVotes }: VoteItems): number =>
  leader && totalVotes > 0 ? totalOf(leader) / totalVotes : 0

/** The longest time that a browser's timer can hold, 24.8 days: a longer wait is made of several. */
const MAX_DELAY = 2 ** 31 - 1
const MIN_DELAY = 5000

/**
 * Milliseconds from `time` until the first of the votes ends, or part of the way there. Where the phone's clock is fast,
 * a vote still runs that is over by it: after as long as it has been over it is asked for again.
 */
export function waitForFirstEnd(votes: readonly VoteModel[] = [], time: number): number | false {
  const waits = votes.map(({ stopAt }) => {
    const wait = Math.ceil((stopAt?.micros ?? 0) / 1000) - time
    return wait > 0 ? wait : Math.max(-wait, MIN_DELAY)
  })
  return waits.length > 0 && Math.min(...waits, MAX_DELAY)
}

/** The running votes in front of the home. A vote that ends makes room for the next one at that moment. */
export const asyncActiveFeaturedVotesProvider = queryOptions({
  queryKey: ['asyncActiveFeaturedVotesProvider'],
  queryFn: fetchActiveFeaturedVotes,
  gcTime: TWO_MINUTES,
  // Who comes back to the home sees who leads now; its first frame takes what was asked for ahead of it.
  staleTime: 5_000,
  refetchInterval: ({ state }) => waitForFirstEnd(state.data, serverNow().micros / 1000),
  refetchIntervalInBackground: true,
})

/** A vote as the home shows it. */
export const featuredVote = (voteId: number): VoteModel | undefined =>
  queryClient.getQueryData(asyncActiveFeaturedVotesProvider.queryKey)?.find(({ id }) => id === voteId)
