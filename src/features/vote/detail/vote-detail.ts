import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { now, parseDateTime } from '#/core/date-time'
import type { JsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { text } from '#/core/record'
import type { VotePortal } from '#/models/enumerations'
import { VoteModel } from '#/models/vote'
import { errorReporter } from '#/platform/error-reporter'

const columns = (items: string) =>
  `id,main_image,title,start_at,stop_at,visible_at,vote_category,area,is_partnership,partner,${items}(*,artist(*,artist_group(*)),artist_group(*)),reward(*)`

/** No columns: whether the vote is over or still to come is decided by this phone's clock as the vote arrives. */
function withState(row: JsonObject): JsonObject {
  const { micros } = now()
  return {
    ...row,
    is_ended: micros > parseDateTime(text.fromJson(row.stop_at)).micros,
    is_upcoming: micros < parseDateTime(text.fromJson(row.start_at)).micros,
  }
}

async function fetchVoteDetail(voteId: number, portal: VotePortal): Promise<VoteModel> {
  try {
    const row = await query((db) =>
      portal === 'vote'
        ? db.from('vote').select(columns('vote_item')).eq('id', voteId).single()
        : db.from('pic_vote').select(columns('pic_vote_item')).eq('id', voteId).single(),
    )
    return VoteModel.fromJson(withState(row as JsonObject))
  } catch (error) {
    logger.error(`Vote ${voteId} of the portal "${portal}" could not be read`, error)
    void errorReporter.captureException(error)
    throw error
  }
}

/** One vote with its rewards and whether it has ended or is still to come. A failed reload keeps what is shown. */
export const asyncVoteDetailProvider = (voteId: number, portal: VotePortal = 'vote') =>
  queryOptions({
    queryKey: ['asyncVoteDetailProvider', voteId, portal],
    queryFn: () => fetchVoteDetail(voteId, portal),
    structuralSharing: (before, after) =>
      before && VoteModel.equals(before as VoteModel, after as VoteModel) ? before : after,
  })
