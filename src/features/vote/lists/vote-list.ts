/*
 * Fetches votes together with their candidates, one page at a time, and offers each list as
 * options for an infinite query. Parsing a row puts its candidates into a cache of their own, so
 * the cached pages hold votes without candidates. All lists share the first part of their query
 * key, which lets a single vote be found or replaced in every cached list at once.
 */
import type { PostgrestClient } from '@supabase/postgrest-js'
import type { InfiniteData } from '@tanstack/react-query'

import { publicQuery, query, queryClient } from '#/backend'
import { selectPage, parsePage, infiniteList, type Page, type Cursor } from '#/backend/pagination'
import { parseRows } from '#/backend/parse-rows'
import { ALWAYS_STALE, TWO_MINUTES } from '#/backend/query-client'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import type { VoteModel, VoteStatus } from '#/models/vote'

import { CANDIDATE_COLUMNS, LEADER_COUNT } from '../candidate/vote-items'
import { parseVoteSummary, VOTE_COLUMNS } from '../vote-summary'

/**
 * `!inner` drops a vote when the filters leave none of its candidates; a plain join would return
 * it with an empty list. `as const` keeps the literal type, from which the client infers the type
 * of the rows.
 */
const columns = `${VOTE_COLUMNS},vote_item!inner(${CANDIDATE_COLUMNS})` as const

/** Leaves out deleted candidates, and votes without any candidate. */
const listedVotes = (db: PostgrestClient) =>
  db.from('vote').select(columns).is('deleted_at', null).is('vote_item.deleted_at', null)

/**
 * Order and limit apply to the candidates of each vote, not to the votes. Postgres sorts nulls
 * first when descending, so without `nullsFirst: false` candidates without a total would take the
 * leaders' places. The id settles ties.
 */
const withLeadersOnly = (votes: ReturnType<typeof listedVotes>) =>
  votes
    .order('vote_total', { referencedTable: 'vote_item', ascending: false, nullsFirst: false })
    .order('id', { referencedTable: 'vote_item' })
    .limit(LEADER_COUNT, { referencedTable: 'vote_item' })

function orderOf(status: VoteStatus, area: string) {
  // Over all areas this sorts by area upwards with ids downwards, within one area just by id
  // downwards.
  if (status === 'debug')
    return { column: area === 'all' ? 'area' : 'id', ascending: area === 'all', idsAscending: false }
  // Upcoming votes sort by the next start, ended ones by the latest end, and the others by the
  // next end.
  return { column: status === 'upcoming' ? 'start_at' : 'stop_at', ascending: status !== 'end' }
}

interface ListRequest {
  readonly status: VoteStatus
  /** Or "all". */
  readonly area: string
  readonly limit: number
}

async function fetchVoteList({ status, area, limit }: ListRequest, after: Cursor | null): Promise<Page<VoteModel>> {
  // The same request must build the query and parse its rows, as both depend on order, cursor and
  // size.
  const request = { order: orderOf(status, area), after, size: limit }
  // The other statuses can contain upcoming votes, whose cards show all candidates. Those lists
  // fetch everybody, and parsing cuts the votes that have started down to their leaders.
  const isComplete = status !== 'active' && status !== 'end'
  // Only admins can read votes that are not public yet.
  const rows = await (status === 'debug' ? query : publicQuery)((db) => {
    let votes = listedVotes(db)
    if (area !== 'all') votes = votes.contains('areas', [area])
    // The database evaluates `now()`, so the clock of the device does not matter.
    if (status !== 'debug' && status !== 'end') votes = votes.lt('visible_at', 'now()')
    if (status === 'active') votes = votes.lt('start_at', 'now()')
    if (status === 'active' || status === 'activeAndUpcoming') votes = votes.gt('stop_at', 'now()')
    if (status === 'end') votes = votes.lt('stop_at', 'now()')
    if (status === 'upcoming') votes = votes.gt('start_at', 'now()')
    if (!isComplete) votes = withLeadersOnly(votes)
    return selectPage(votes, request)
  })
  return parsePage(rows, request, (row) => parseVoteSummary(row, { isComplete }))
}

type Pages = InfiniteData<Page<VoteModel>, Cursor | null>

const KEY = 'asyncVoteListProvider'

/** The votes of an area with one status. Those that end or start next come first. */
export const asyncVoteListProvider = (
  status: VoteStatus,
  area: string,
  limit = 10,
  isListed: (vote: VoteModel) => boolean = () => true,
) => ({
  ...infiniteList([KEY, status, area, limit, status === 'debug' && currentUserId()], (after) =>
    fetchVoteList({ status, area, limit }, after),
  ),
  // The filter runs on what is read from the cache and is not part of the key. The areas "all" and
  // "pic-chart" of the open votes thus share one cached list of 20 per page and differ only here.
  // A filtered page can be shorter than the limit, or empty.
  select({ pages, pageParams }: Pages) {
    return { pageParams, pages: pages.map(({ rows }) => rows.filter(isListed)) }
  },
  // A user who returns to the list sees it at once, and then the refetched leaders.
  gcTime: TWO_MINUTES,
  staleTime: ALWAYS_STALE,
})

/** Returns the vote from the cache of any list. */
export const listedVote = (voteId: number): VoteModel | undefined =>
  queryClient
    .getQueriesData<Pages>({ queryKey: [KEY] })
    .flatMap(([, list]) => list?.pages ?? [])
    .flatMap(({ rows }) => rows)
    .find(({ id }) => id === voteId)

/** Refetches one vote for all lists, and removes it if it is deleted. Never rejects: resolves to whether it succeeded. */
export async function refreshVote(voteId: number): Promise<boolean> {
  try {
    // The limit inside `withLeadersOnly` counts candidates, so it does not restrict the votes; the
    // id does.
    const rows = await query((db) => withLeadersOnly(listedVotes(db)).eq('id', voteId))
    // Parsing also updates the candidates on the card. A deleted vote yields no row, so `current`
    // is empty and `flatMap` below removes the vote from its page.
    const current = parseRows(rows, (row) => parseVoteSummary(row, { isComplete: false }))
    const updatePage = (page: Page<VoteModel>) => ({
      ...page,
      rows: page.rows.flatMap((vote) => (vote.id === voteId ? current : [vote])),
    })
    // The short key matches the lists of every status, area and user. The cursors stay as they
    // are, and a list without data is left alone.
    queryClient.setQueriesData<Pages>(
      { queryKey: [KEY] },
      (list) => list && { ...list, pages: list.pages.map(updatePage) },
    )
    return true
  } catch (error) {
    logger.error(`Refetching vote ${voteId} failed`, error)
    return false
  }
}
