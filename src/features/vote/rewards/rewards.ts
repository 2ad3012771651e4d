/*
 * Offers the rewards as options for a query, parsed into models and kept for two minutes after
 * their last use.
 */
import { queryOptions } from '@tanstack/react-query'

import { publicQuery } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { TWO_MINUTES } from '#/backend/query-client'
import { RewardModel } from '#/models/reward'

async function fetchRewards(): Promise<readonly RewardModel[]> {
  // Sorts by the column named `order`, lowest first.
  const rows = await publicQuery((db) =>
    db.from('reward').select('id,title,thumbnail,overview_images,location,size_guide,size_guide_images').order('order'),
  )
  return parseRows(rows, RewardModel.fromJson)
}

export const asyncRewardListProvider = queryOptions({
  queryKey: ['asyncRewardListProvider'],
  queryFn: fetchRewards,
  gcTime: TWO_MINUTES,
})
