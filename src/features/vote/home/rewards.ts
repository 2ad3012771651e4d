/*
 * Loads the rewards, sorted by their `order` column, and turns each row into a `RewardModel`. The
 * query options hold the result under one cache key for all readers.
 */
import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { reported } from '#/backend/reported'
import { RewardModel } from '#/models/reward'

import { KEPT_FOR } from './kept-for'

async function fetchRewards(): Promise<readonly RewardModel[]> {
  const rows = await query((db) =>
    db.from('reward').select('id,title,thumbnail,overview_images,location,size_guide,size_guide_images').order('order'),
  )
  return rows.map(RewardModel.fromJson)
}

/** What votes can bring to an artist. */
export const asyncRewardListProvider = queryOptions({
  queryKey: ['asyncRewardListProvider'],
  // The wrapper surrounds the whole function, so an error while a row is converted passes through
  // it just like a failed request.
  queryFn: () => reported(fetchRewards),
  gcTime: KEPT_FOR,
})
