import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { updateCached, fetchFresh } from '#/backend/query-cache'
import { queryClient } from '#/backend/query-client'
import { logger } from '#/core/logger'
import type { VotePortal } from '#/models/vote'

import { asyncVoteItemListProvider, voteItemTable, withTotals } from './vote-items'

/** Who took part when everybody was read last: one who cannot be read must not have that done every second. */
let fieldReadLast = ''

/**
 * Reads the totals alone. Rows that stayed the same keep their identity, so they are not drawn again. When somebody has
 * come or gone, all candidates are read. It never fails: the next one comes in a second.
 */
export async function refreshTotals(voteId: number, portal: VotePortal = 'vote'): Promise<void> {
  const provider = asyncVoteItemListProvider(voteId, portal)
  const before = queryClient.getQueryState(provider.queryKey)
  if (before?.data?.isPartial !== false) return
  try {
    const rows = await query((db) =>
      db.from(voteItemTable(portal)).select('id,vote_total').eq('vote_id', voteId).is('deleted_at', null),
    )
    const present = queryClient.getQueryState(provider.queryKey)
    // What was fetched or voted meanwhile is newer than this answer.
    if (!present?.data || present.fetchStatus === 'fetching') return
    if (present.dataUpdateCount !== before.dataUpdateCount) return
    const totals = new Map(parseRows(rows, ({ id, vote_total }) => [id, vote_total ?? 0]))
    const { items } = present.data
    const isSameField = items.length === totals.size && items.every(({ id }) => totals.has(id))
    const field = () => [...totals.keys()].toSorted((a, b) => a - b).join()
    if (!isSameField && field() !== fieldReadLast) {
      await fetchFresh(provider)
      fieldReadLast = field()
      return
    }
    const next = withTotals(present.data, totals)
    if (next !== present.data) queryClient.setQueryData(provider.queryKey, next)
  } catch (error) {
    logger.error(`The totals of vote ${voteId} could not be read`, error)
  }
}

/** Shows a total that the server has told, unless a larger one is shown: totals only grow, so that is newer. */
export function updateVoteTotal(voteId: number, portal: VotePortal, voteItemId: number, voteTotal: number): void {
  const provider = asyncVoteItemListProvider(voteId, portal)
  // Everybody is on their way, and must not be called off for one.
  if (queryClient.getQueryData(provider.queryKey)?.isPartial) return
  // Published in any case: totals that were read before the vote counted then know that they are old.
  updateCached(provider, (known) => withTotals(known, new Map([[voteItemId, voteTotal]]), Math.max))
}
