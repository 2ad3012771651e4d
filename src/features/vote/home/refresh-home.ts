import { queryClient } from '#/backend/query-client'
import { withTimeLimit } from '#/core/time-limit'

import { asyncRewardListProvider } from '../rewards/rewards'
import { asyncActiveFeaturedVotesProvider } from './featured/featured-votes'
import { asyncLatestMediaProvider } from './latest-media'

const LONGEST_REFRESH = 8000

const sections = [
  { queryKey: ['asyncBannerListProvider', 'vote_home'] },
  { queryKey: ['homePromotionCampaignProvider'] },
  asyncRewardListProvider,
  asyncLatestMediaProvider,
  asyncActiveFeaturedVotesProvider,
]

/** Reads anew what a home shows. Everything stays as it is until the new has come. */
export async function refreshHome(): Promise<void> {
  const reads = sections.map(({ queryKey }) => queryClient.refetchQueries({ queryKey, type: 'active' }))
  await withTimeLimit(LONGEST_REFRESH, Promise.all(reads), 'The home was not read in time').catch(() => {})
}
