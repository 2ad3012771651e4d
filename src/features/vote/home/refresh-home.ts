import { queryClient } from '#/backend/query-client'
import { withTimeout } from '#/core/timeout'

import { asyncRewardListProvider } from '../rewards/rewards'
import { asyncActiveFeaturedVotesProvider } from './featured/featured-votes'
import { asyncLatestMediaProvider } from './latest-media'

const REFRESH_TIMEOUT = 8000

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
  await withTimeout(REFRESH_TIMEOUT, Promise.all(reads), 'The home was not read in time').catch(() => {})
}
