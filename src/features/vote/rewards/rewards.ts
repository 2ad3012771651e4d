import { queryOptions } from '@tanstack/react-query'

import { publicQuery } from '#/backend'
import { KEPT_FOR_A_VISIT } from '#/backend/query-client'
import { readEach } from '#/backend/read-each'
import { RewardModel } from '#/models/reward'

async function fetchRewards(): Promise<readonly RewardModel[]> {
  const rows = await publicQuery((db) =>
    db.from('reward').select('id,title,thumbnail,overview_images,location,size_guide,size_guide_images').order('order'),
  )
  return readEach(rows, RewardModel.fromJson)
}

/** What votes can bring to an artist. */
export const asyncRewardListProvider = queryOptions({
  queryKey: ['asyncRewardListProvider'],
  queryFn: fetchRewards,
  gcTime: KEPT_FOR_A_VISIT,
})
