import { queryOptions, useQuery, type Query } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { ALWAYS_STALE, UNTIL_SIGN_OUT, queryClient } from '#/backend/query-client'
import { shareEqualRows } from '#/core/share-equal-rows'
import { VoteItemModel, type VotePortal } from '#/models/vote'

import { compareVoteItems, sumVoteTotals, totalOf } from './candidate'

/** What is read of a candidate: a row of the ranking, and the dialogs that open from it. */
export const CANDIDATE_COLUMNS =
  'id,vote_id,vote_total,artist(id,name,image,artist_group(id,name,image)),artist_group(id,name,image)'

/** Whom cards show of a vote that has begun: as many as a podium has places. */
export const LEADER_COUNT = 3

/** The candidates of a vote, as far as they are known here. */
export interface VoteItems {
  /** In the order of their ranking. */
  readonly items: readonly VoteItemModel[]
  /** Of everybody, also of those who are missing here. */
  readonly totalVotes: number
  /** Only those whom cards show. The page of the vote reads everybody. */
  readonly isPartial: boolean
}

/** What a list knows of them. Without `totalVotes`, it has not asked for the sum. */
export type CardVoteItems = Omit<VoteItems, 'totalVotes'> & Partial<Pick<VoteItems, 'totalVotes'>>

const everybody = (items: readonly VoteItemModel[]): VoteItems => ({
  items: items.toSorted(compareVoteItems),
  totalVotes: sumVoteTotals(items),
  isPartial: false,
})

export const voteItemTable = (portal: VotePortal) => (portal === 'vote' ? 'vote_item' : 'pic_vote_item')

async function fetchVoteItems(voteId: number, portal: VotePortal): Promise<VoteItems> {
  const rows = await query((db) =>
    db
      .from(voteItemTable(portal))
      .select(CANDIDATE_COLUMNS)
      .eq('vote_id', voteId)
      .is('deleted_at', null)
      .order('vote_total', { ascending: false, nullsFirst: false }),
  )
  shortenRankings()
  return everybody(parseRows(rows, VoteItemModel.fromJson))
}

const keepItems = shareEqualRows(VoteItemModel.equals, (item) => item.id)
const KEY = 'asyncVoteItemListProvider'
// Lists put them here for cards that may be drawn much later.
queryClient.setQueryDefaults([KEY], { gcTime: UNTIL_SIGN_OUT })

/** Votes whose card shows all candidates, because they have not begun. */
const shownWhole = new Set<number>()

/** Of long rankings that are no longer on screen, only the leaders stay in memory, for the cards. */
function shortenRankings(): void {
  const isTooLong = ({ queryKey, state }: Query) =>
    !shownWhole.has(queryKey[1] as number) && ((state.data as VoteItems | undefined)?.items.length ?? 0) > LEADER_COUNT
  queryClient.setQueriesData<VoteItems>(
    { queryKey: [KEY], type: 'inactive', predicate: isTooLong },
    (cached) => cached && { ...cached, items: cached.items.slice(0, LEADER_COUNT), isPartial: true },
  )
}

/**
 * The one home of a vote's candidates. The page of the vote reads all of them, and what lists have read for their cards
 * is mostly a part. The picture portal has candidates of its own, who are on no card.
 */
export const asyncVoteItemListProvider = (voteId: number, portal: VotePortal = 'vote') =>
  queryOptions({
    queryKey: [KEY, voteId, portal],
    queryFn: () => fetchVoteItems(voteId, portal),
    structuralSharing: (before, after) => ({
      ...(after as VoteItems),
      items: keepItems((before as VoteItems | undefined)?.items, (after as VoteItems).items),
    }),
    staleTime: ({ state }) => (state.data?.isPartial ? ALWAYS_STALE : Infinity),
  })

/** What a card shows of the candidates: it reads nothing, and follows whoever does. */
export const useCardVoteItems = (voteId: number): VoteItems | undefined =>
  useQuery({ ...asyncVoteItemListProvider(voteId), enabled: false }).data

/**
 * Caches the candidates that a list has fetched for a card. On an open page the ranking stays whole, and takes only larger
 * totals.
 */
export function cacheCardVoteItems(voteId: number, { items, isPartial, totalVotes }: CardVoteItems): void {
  const { queryKey } = asyncVoteItemListProvider(voteId)
  const isOpen = queryClient.getQueryCache().find({ queryKey, type: 'active' }) !== undefined
  if (isPartial) shownWhole.delete(voteId)
  else shownWhole.add(voteId)
  queryClient.setQueryData(queryKey, (cached) => {
    if (isOpen && cached?.isPartial === false) {
      return withTotals(cached, new Map(items.map((item) => [item.id, totalOf(item)])), Math.max)
    }
    const total = sumVoteTotals(items)
    return {
      items,
      isPartial,
      totalVotes: totalVotes ?? (isPartial ? Math.max(cached?.totalVotes ?? 0, total) : total),
    }
  })
}

/**
 * The candidates with new totals, in their new order; the same ones when every total is as it was. Totals grow: with
 * `Math.max` an answer that may be an old one takes back no votes.
 */
export function withTotals(
  known: VoteItems,
  totals: ReadonlyMap<number, number>,
  choose: (told: number, shown: number) => number = (told) => told,
): VoteItems {
  const items = known.items.map((item) => {
    const shown = totalOf(item)
    const voteTotal = choose(totals.get(item.id) ?? shown, shown)
    return voteTotal === shown ? item : { ...item, voteTotal }
  })
  return items.some((item, index) => item !== known.items[index]) ? everybody(items) : known
}
