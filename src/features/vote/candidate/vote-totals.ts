import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { updateCached, fetchFresh } from '#/backend/query-cache'
import { queryClient } from '#/backend/query-client'
import { logger } from '#/core/logger'
import type { VotePortal } from '#/models/vote'

import { asyncVoteItemListProvider, voteItemTable, withTotals } from './vote-items'

/** The candidate ids at the last full refetch. Without it, one invalid candidate would cause a refetch every second. */
let idsAtLastRefetch = ''

/**
 * Fetches only the totals. Unchanged rows keep their identity, so they do not re-render. If a candidate was added or removed,
 * all candidates are refetched. Never rejects: the next refresh follows in a second.
 */
export async function refreshTotals(voteId: number, portal: VotePortal = 'vote'): Promise<void> {
  const provider = asyncVoteItemListProvider(voteId, portal)
  const before = queryClient.getQueryState(provider.queryKey)
  if (before?.data?.isPartial !== false) return
  try {
    const rows = await query((db) =>
      db.from(voteItemTable(portal)).select('id,vote_total').eq('vote_id', voteId).is('deleted_at', null),
    )
    const current = queryClient.getQueryState(provider.queryKey)
    // The candidates were refetched or the user has voted since, so this response is stale.
    if (!current?.data || current.fetchStatus === 'fetching') return
    if (current.dataUpdateCount !== before.dataUpdateCount) return
    const totals = new Map(parseRows(rows, ({ id, vote_total }) => [id, vote_total ?? 0]))
    const { items } = current.data
    const hasSameCandidates = items.length === totals.size && items.every(({ id }) => totals.has(id))
    const currentIds = () => [...totals.keys()].toSorted((a, b) => a - b).join()
    if (!hasSameCandidates && currentIds() !== idsAtLastRefetch) {
      await fetchFresh(provider)
      idsAtLastRefetch = currentIds()
      return
    }
    const next = withTotals(current.data, totals)
    if (next !== current.data) queryClient.setQueryData(provider.queryKey, next)
  } catch (error) {
    logger.error(`Fetching the totals of vote ${voteId} failed`, error)
  }
}

/** Shows the total of the server's response, unless the cached one is larger: totals only grow, so that is newer. */
export function updateVoteTotal(voteId: number, portal: VotePortal, voteItemId: number, voteTotal: number): void {
  const provider = asyncVoteItemListProvider(voteId, portal)
  // All candidates are being fetched, and `updateCached` would cancel that request.
  if (queryClient.getQueryData(provider.queryKey)?.isPartial) return
  // Updates the cache even without a change, so that `refreshTotals` recognises a stale response.
  updateCached(provider, (cached) => withTotals(cached, new Map([[voteItemId, voteTotal]]), Math.max))
}
