// Query cache of a vote's candidates, shared by the cards and the vote page.
import { queryOptions, useQuery, type Query } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { ALWAYS_STALE, UNTIL_SIGN_OUT, queryClient } from '#/backend/query-client'
import { shareEqualRows } from '#/core/share-equal-rows'
import { VoteItemModel, type VotePortal } from '#/models/vote'

import { compareVoteItems, sumVoteTotals, totalOf } from './candidate'

export const CANDIDATE_COLUMNS =
  'id,vote_id,vote_total,artist(id,name,image,artist_group(id,name,image)),artist_group(id,name,image)'

/** The number of candidates on the card of a running or closed vote. */
export const LEADER_COUNT = 3

export interface VoteItems {
  /** Sorted by `compareVoteItems`. */
  readonly items: readonly VoteItemModel[]
  /** The sum over all candidates, including those missing in `items`. */
  readonly totalVotes: number
  /** Whether `items` has only the candidates for a card. The vote page fetches all. */
  readonly isPartial: boolean
}

/** The candidates that a list has fetched. `totalVotes` is undefined if it has not requested the sum. */
export type CardVoteItems = Omit<VoteItems, 'totalVotes'> & Partial<Pick<VoteItems, 'totalVotes'>>

const completeVoteItems = (items: readonly VoteItemModel[]): VoteItems => ({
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
  return completeVoteItems(parseRows(rows, VoteItemModel.fromJson))
}

const keepItems = shareEqualRows(VoteItemModel.equals, (item) => item.id)
const KEY = 'asyncVoteItemListProvider'
// Lists cache candidates for cards that may be rendered much later.
queryClient.setQueryDefaults([KEY], { gcTime: UNTIL_SIGN_OUT })

/** The ids of upcoming votes. Their cards show all candidates. */
const completeCards = new Set<number>()

/** Frees memory: rankings that are no longer on screen keep only their leaders, for the cards. */
function shortenRankings(): void {
  const isTooLong = ({ queryKey, state }: Query) =>
    !completeCards.has(queryKey[1] as number) &&
    ((state.data as VoteItems | undefined)?.items.length ?? 0) > LEADER_COUNT
  queryClient.setQueriesData<VoteItems>(
    { queryKey: [KEY], type: 'inactive', predicate: isTooLong },
    (cached) => cached && { ...cached, items: cached.items.slice(0, LEADER_COUNT), isPartial: true },
  )
}

/**
 * The single source of a vote's candidates. The vote page fetches all of them. Lists of votes store those for their cards
 * by `cacheCardVoteItems`. Candidates of the pic portal have their own table and no cards.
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

/** The cached candidates for a card. Never fetches, but re-renders when they change. */
export const useCardVoteItems = (voteId: number): VoteItems | undefined =>
  useQuery({ ...asyncVoteItemListProvider(voteId), enabled: false }).data

/**
 * Caches the candidates that a list has fetched for a card. If the vote page is open, its complete ranking stays and only
 * takes larger totals.
 */
export function cacheCardVoteItems(voteId: number, { items, isPartial, totalVotes }: CardVoteItems): void {
  const { queryKey } = asyncVoteItemListProvider(voteId)
  const isPageOpen = queryClient.getQueryCache().find({ queryKey, type: 'active' }) !== undefined
  if (isPartial) completeCards.delete(voteId)
  else completeCards.add(voteId)
  queryClient.setQueryData(queryKey, (cached) => {
    if (isPageOpen && cached?.isPartial === false) {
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
 * Applies new totals and sorts again. Returns the same object if nothing has changed. Totals only grow, so pass `Math.max`
 * where the response may be stale.
 */
export function withTotals(
  cached: VoteItems,
  totals: ReadonlyMap<number, number>,
  choose: (fetched: number, shown: number) => number = (fetched) => fetched,
): VoteItems {
  const items = cached.items.map((item) => {
    const shown = totalOf(item)
    const voteTotal = choose(totals.get(item.id) ?? shown, shown)
    return voteTotal === shown ? item : { ...item, voteTotal }
  })
  return items.some((item, index) => item !== cached.items[index]) ? completeVoteItems(items) : cached
}
