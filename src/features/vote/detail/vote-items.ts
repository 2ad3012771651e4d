import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { changeKnown } from '#/backend/known'
import { queryClient } from '#/backend/query-client'
import { readEach } from '#/backend/read-each'
import { keepRows } from '#/core/keep-rows'
import { logger } from '#/core/logger'
import { VoteItemModel, type VotePortal } from '#/models/vote'

import { compareVoteItems, totalOf } from '../candidate/candidate'
import { CANDIDATE } from '../columns'

type VoteItems = readonly VoteItemModel[]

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
  return readEach(rows, VoteItemModel.fromJson).sort(compareVoteItems)
}

/** The candidates of a vote in the order of their ranking. A failed reload keeps what is shown. */
export const asyncVoteItemListProvider = (voteId: number, portal: VotePortal = 'vote') =>
  queryOptions({
    queryKey: ['asyncVoteItemListProvider', voteId, portal],
    queryFn: () => fetchVoteItems(voteId, portal),
    structuralSharing: keepRows(VoteItemModel.equals, (item) => item.id),
  })

/** The candidates come with their vote, so that its page need not ask twice before it can show them. */
export function takeFirstItems(voteId: number, portal: VotePortal, items: VoteItems): void {
  const { queryKey } = asyncVoteItemListProvider(voteId, portal)
  if (!queryClient.getQueryData(queryKey)) queryClient.setQueryData(queryKey, [...items].sort(compareVoteItems))
}

/**
 * Reads the totals alone. Rows that stayed the same keep their identity, so they are not drawn again. Candidates who
 * came or went since the list was fetched show with the next fetch. It never fails: the next one comes in a second.
 */
export async function refreshTotals(voteId: number, portal: VotePortal = 'vote'): Promise<void> {
  const { queryKey } = asyncVoteItemListProvider(voteId, portal)
  const before = queryClient.getQueryState(queryKey)
  if (!before?.data) return
  try {
    const rows = await query((db) =>
      db.from(tableOf(portal)).select('id,vote_total').eq('vote_id', voteId).is('deleted_at', null),
    )
    const present = queryClient.getQueryState(queryKey)
    // What was fetched or voted meanwhile is newer than this answer.
    if (!present?.data || present.fetchStatus === 'fetching') return
    if (present.dataUpdateCount !== before.dataUpdateCount) return
    const totals = new Map<number, number>()
    readEach(rows, ({ id, vote_total }) => totals.set(id, vote_total ?? 0))
    const items = withTotals(present.data, totals)
    if (items) queryClient.setQueryData(queryKey, items)
  } catch (error) {
    logger.error(`The totals of vote ${voteId} could not be read`, error)
  }
}

/** The list with new totals, in its new order; undefined when every total is as it was. */
export function withTotals(items: VoteItems, totals: ReadonlyMap<number, number>): VoteItems | undefined {
  const changed = items.map((item) => {
    const voteTotal = totals.get(item.id)
    return voteTotal === undefined || voteTotal === totalOf(item) ? item : { ...item, voteTotal }
  })
  return changed.some((item, index) => item !== items[index]) ? changed.sort(compareVoteItems) : undefined
}

/** The total that the list shows for a candidate at this moment, or undefined when no list shows them. */
export const shownVoteTotal = (voteId: number, portal: VotePortal, voteItemId: number): number | undefined => {
  const items = queryClient.getQueryData(asyncVoteItemListProvider(voteId, portal).queryKey)
  const item = items?.find(({ id }) => id === voteItemId)
  return item && totalOf(item)
}

/** Shows a total that the server has told, unless the list shows a larger one: totals only grow, so that is newer. */
export function updateVoteTotal(voteId: number, portal: VotePortal, voteItemId: number, voteTotal: number): void {
  const isNews = voteTotal > (shownVoteTotal(voteId, portal, voteItemId) ?? 0)
  // Published in any case: totals that were read before the vote counted then know that they are old.
  changeKnown(
    asyncVoteItemListProvider(voteId, portal),
    (items) => (isNews && withTotals(items, new Map([[voteItemId, voteTotal]]))) || items,
  )
}
