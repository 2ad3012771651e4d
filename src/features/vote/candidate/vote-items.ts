import { queryOptions, useQuery } from '@tanstack/react-query'

import { query } from '#/backend'
import { changeKnown, readAnew } from '#/backend/known'
import { ASK_ANEW, KEPT_FOR_THE_SESSION, queryClient } from '#/backend/query-client'
import { readEach } from '#/backend/read-each'
import { keepRows } from '#/core/keep-rows'
import { logger } from '#/core/logger'
import { VoteItemModel, type VotePortal } from '#/models/vote'

import { CANDIDATE } from '../columns'
import { compareVoteItems, sumVoteTotals, totalOf } from './candidate'

/** The candidates of a vote, as far as they are known here. */
export interface VoteItems {
  /** In the order of their ranking. */
  readonly items: readonly VoteItemModel[]
  /** Of everybody, also of those who are missing here. */
  readonly totalVotes: number
  /** Only those whom cards show. The page of the vote reads everybody. */
  readonly isPart: boolean
}

const everybody = (items: readonly VoteItemModel[]): VoteItems => ({
  items: items.toSorted(compareVoteItems),
  totalVotes: sumVoteTotals(items),
  isPart: false,
})

const tableOf = (portal: VotePortal) => (portal === 'vote' ? 'vote_item' : 'pic_vote_item')

async function fetchVoteItems(voteId: number, portal: VotePortal): Promise<VoteItems> {
  const rows = await query((db) =>
    db
      .from(tableOf(portal))
      .select(CANDIDATE)
      .eq('vote_id', voteId)
      .is('deleted_at', null)
      .order('vote_total', { ascending: false, nullsFirst: false }),
  )
  return everybody(readEach(rows, VoteItemModel.fromJson))
}

const keepItems = keepRows(VoteItemModel.equals, (item) => item.id)
const KEY = 'asyncVoteItemListProvider'
// Lists put them here for cards that may be drawn much later.
queryClient.setQueryDefaults([KEY], { gcTime: KEPT_FOR_THE_SESSION })

/**
 * The one home of a vote's candidates. The page of the vote reads all of them, and what lists have read for their cards
 * is a part. The picture portal has candidates of its own, who are on no card.
 */
export const asyncVoteItemListProvider = (voteId: number, portal: VotePortal = 'vote') =>
  queryOptions({
    queryKey: [KEY, voteId, portal],
    queryFn: () => fetchVoteItems(voteId, portal),
    structuralSharing: (before, after) => ({
      ...(after as VoteItems),
      items: keepItems((before as VoteItems | undefined)?.items, (after as VoteItems).items),
    }),
    staleTime: ({ state }) => (state.data?.isPart ? ASK_ANEW : Infinity),
  })

/** What a card shows of the candidates: it reads nothing, and follows whoever does. */
export const useVoteItemsOnCard = (voteId: number): VoteItems | undefined =>
  useQuery({ ...asyncVoteItemListProvider(voteId), enabled: false }).data

/** Takes what a list has read for a card. A ranking on an open page stays whole, and only learns new totals. */
export function putVoteItemsOnCard(voteId: number, items: readonly VoteItemModel[], totalVotes?: number): void {
  const { queryKey } = asyncVoteItemListProvider(voteId)
  const isOpen = queryClient.getQueryCache().find({ queryKey, type: 'active' }) !== undefined
  queryClient.setQueryData(queryKey, (known) =>
    isOpen && known?.isPart === false
      ? withTotals(known, new Map(items.map((item) => [item.id, totalOf(item)])))
      : { items, totalVotes: totalVotes ?? Math.max(known?.totalVotes ?? 0, sumVoteTotals(items)), isPart: true },
  )
}

/** The candidates with new totals, in their new order; the same ones when every total is as it was. */
export function withTotals(known: VoteItems, totals: ReadonlyMap<number, number>): VoteItems {
  const items = known.items.map((item) => {
    const voteTotal = totals.get(item.id)
    return voteTotal === undefined || voteTotal === totalOf(item) ? item : { ...item, voteTotal }
  })
  return items.some((item, index) => item !== known.items[index]) ? everybody(items) : known
}

/** The ids of the last totals that did not fit: somebody who cannot be read must not have all read every second. */
let strangers = ''

/**
 * Reads the totals alone. Rows that stayed the same keep their identity, so they are not drawn again. When somebody has
 * come or gone, all candidates are read. It never fails: the next one comes in a second.
 */
export async function refreshTotals(voteId: number, portal: VotePortal = 'vote'): Promise<void> {
  const provider = asyncVoteItemListProvider(voteId, portal)
  const before = queryClient.getQueryState(provider.queryKey)
  if (before?.data?.isPart !== false) return
  try {
    const rows = await query((db) =>
      db.from(tableOf(portal)).select('id,vote_total').eq('vote_id', voteId).is('deleted_at', null),
    )
    const present = queryClient.getQueryState(provider.queryKey)
    // What was fetched or voted meanwhile is newer than this answer.
    if (!present?.data || present.fetchStatus === 'fetching') return
    if (present.dataUpdateCount !== before.dataUpdateCount) return
    const totals = new Map<number, number>()
    readEach(rows, ({ id, vote_total }) => totals.set(id, vote_total ?? 0))
    const { items } = present.data
    if (items.length !== totals.size || items.some(({ id }) => !totals.has(id))) {
      const ids = [...totals.keys()].toSorted((a, b) => a - b).join()
      if (ids !== strangers) {
        strangers = ids
        await readAnew(provider)
        return
      }
    }
    const next = withTotals(present.data, totals)
    if (next !== present.data) queryClient.setQueryData(provider.queryKey, next)
  } catch (error) {
    logger.error(`The totals of vote ${voteId} could not be read`, error)
  }
}

/** The total that is shown for a candidate at this moment, or undefined when they are not known here. */
export function shownVoteTotal(voteId: number, portal: VotePortal, voteItemId: number): number | undefined {
  const known = queryClient.getQueryData(asyncVoteItemListProvider(voteId, portal).queryKey)
  const item = known?.items.find(({ id }) => id === voteItemId)
  return item && totalOf(item)
}

/** Shows a total that the server has told, unless a larger one is shown: totals only grow, so that is newer. */
export function updateVoteTotal(voteId: number, portal: VotePortal, voteItemId: number, voteTotal: number): void {
  const provider = asyncVoteItemListProvider(voteId, portal)
  // Everybody is on their way, and must not be called off for one.
  if (queryClient.getQueryData(provider.queryKey)?.isPart) return
  const isNews = voteTotal > (shownVoteTotal(voteId, portal, voteItemId) ?? 0)
  // Published in any case: totals that were read before the vote counted then know that they are old.
  changeKnown(provider, (known) => (isNews ? withTotals(known, new Map([[voteItemId, voteTotal]])) : known))
}
