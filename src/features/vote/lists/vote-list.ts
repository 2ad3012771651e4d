import type { PostgrestClient } from '@supabase/postgrest-js'
import { infiniteQueryOptions, type InfiniteData } from '@tanstack/react-query'

import { publicQuery, queryClient } from '#/backend'
import { literal } from '#/backend/filter-text'
import { readEach } from '#/backend/read-each'
import { serverNow } from '#/backend/server-clock'
import type { VoteStatus } from '#/models/enumerations'
import { VoteModel } from '#/models/vote'

import { compareVoteItems } from '../candidate/candidate'

const LEADERS = 3

const columns =
  'id,title,area,start_at,stop_at,vote_category,vote_item!inner(id,vote_id,vote_total,artist(id,name,image,artist_group(id,name,image)),artist_group(id,name,image))'

/** Who no longer takes part is on no card, and a vote without anybody in no list. */
const listedVotes = (db: PostgrestClient) =>
  db.from('vote').select(columns).is('deleted_at', null).is('vote_item.deleted_at', null)

const withLeadersAlone = (votes: ReturnType<typeof listedVotes>) =>
  votes
    .order('vote_total', { referencedTable: 'vote_item', ascending: false, nullsFirst: false })
    .order('id', { referencedTable: 'vote_item' })
    .limit(LEADERS, { referencedTable: 'vote_item' })

interface Order {
  readonly column: 'start_at' | 'stop_at' | 'area' | 'id'
  readonly ascending: boolean
  /** For votes that are equal in that column. */
  readonly idsAscending: boolean
}

function orderOf(status: VoteStatus, area: string): Order {
  if (status === 'debug')
    return { column: area === 'all' ? 'area' : 'id', ascending: area === 'all', idsAscending: false }
  const ascending = status !== 'end'
  return { column: status === 'upcoming' ? 'start_at' : 'stop_at', ascending, idsAscending: ascending }
}

interface Row {
  readonly id: number
  readonly start_at: string
  readonly stop_at: string
  readonly area: string | null
}

/** The condition for all that comes after a vote in its list. Votes without a value stand at the end. */
function following(row: Row, { column, ascending, idsAscending }: Order): string {
  const [beyond, idBeyond] = [ascending ? 'gt' : 'lt', idsAscending ? 'gt' : 'lt']
  if (row[column] === null) return `and(${column}.is.null,id.${idBeyond}.${row.id})`
  const value = literal(`${row[column]}`)
  return `${column}.${beyond}.${value},${column}.is.null,and(${column}.eq.${value},id.${idBeyond}.${row.id})`
}

/** A vote that is to come brings everybody, any other its leaders. */
function readVote(row: unknown): VoteModel {
  const vote = VoteModel.fromJson(row)
  const isUpcoming = vote.startAt !== null && vote.startAt.micros > serverNow().micros
  const items = vote.voteItem?.toSorted(compareVoteItems) ?? []
  return { ...vote, isUpcoming, voteItem: isUpcoming ? items : items.slice(0, LEADERS) }
}

interface Page {
  readonly votes: readonly VoteModel[]
  /** The condition for the votes of the next page. */
  readonly next: string | undefined
}
type Pages = InfiniteData<Page, string | undefined>

interface Wish {
  readonly status: VoteStatus
  /** "all" for every one. */
  readonly area: string
  readonly limit: number
}

async function fetchVoteList({ status, area, limit }: Wish, rest: string | undefined): Promise<Page> {
  const order = orderOf(status, area)
  const { column, ascending, idsAscending } = order
  const rows: readonly Row[] = await publicQuery((db) => {
    let votes = listedVotes(db)
    if (area !== 'all') votes = votes.contains('areas', [area])
    if (status !== 'debug' && status !== 'end') votes = votes.lt('visible_at', 'now()')
    if (status === 'active') votes = votes.lt('start_at', 'now()')
    if (status === 'active' || status === 'activeAndUpcoming') votes = votes.gt('stop_at', 'now()')
    if (status === 'end') votes = votes.lt('stop_at', 'now()')
    if (status === 'upcoming') votes = votes.gt('start_at', 'now()')
    if (status === 'active' || status === 'end') votes = withLeadersAlone(votes)
    if (rest) votes = votes.or(rest)
    return votes.order(column, { ascending, nullsFirst: false }).order('id', { ascending: idsAscending }).limit(limit)
  })
  const votes = readEach(rows, readVote)
  return {
    // Operators look through all votes for their times.
    votes: status === 'debug' ? votes.map((vote) => ({ ...vote, voteItem: [] })) : votes,
    next: rows.length < limit ? undefined : following(rows.at(-1)!, order),
  }
}

const KEY = 'asyncVoteListProvider'

/**
 * The votes of an area in one state, those that end or begin next first. A page begins after the last vote seen, so that
 * votes which come or go move nothing.
 */
export const asyncVoteListProvider = (
  status: VoteStatus,
  area: string,
  limit = 10,
  isListed: (vote: VoteModel) => boolean = () => true,
) =>
  infiniteQueryOptions({
    queryKey: [KEY, status, area, limit],
    queryFn: ({ pageParam }) => fetchVoteList({ status, area, limit }, pageParam),
    initialPageParam: undefined as string | undefined,
    getNextPageParam: ({ next }) => next,
    select: ({ pages, pageParams }: Pages) => ({ pageParams, pages: pages.map(({ votes }) => votes.filter(isListed)) }),
  })

/** Reads one vote anew, for every list that holds it. One that was withdrawn goes. */
export async function refreshVote(voteId: number): Promise<void> {
  const rows: readonly Row[] = await publicQuery((db) => withLeadersAlone(listedVotes(db)).eq('id', voteId))
  const present = readEach(rows, readVote)
  queryClient.setQueriesData<Pages>({ queryKey: [KEY] }, (lists) => {
    const follow = ({ votes, next }: Page) => ({
      votes: votes.flatMap((vote) => (vote.id === voteId ? present : [vote])),
      next,
    })
    return lists && { ...lists, pages: lists.pages.map(follow) }
  })
}
