import { queryClient } from '#/backend/query-client'
import { withTimeout } from '#/core/timeout'

import { asyncRewardListProvider } from '../rewards/rewards'
import { asyncActiveFeaturedVotesProvider } from './featured/featured-votes'
import { asyncLatestMediaProvider } from './latest-media'

/** In milliseconds. */
const REFRESH_TIMEOUT = 8000

const sections = [
  { queryKey: ['asyncBannerListProvider', 'vote_home'] },
  { queryKey: ['homePromotionCampaignProvider'] },
  asyncRewardListProvider,
  asyncLatestMediaProvider,
  asyncActiveFeaturedVotesProvider,
]

/** Refetches all sections of the home. Resolves after 8 s at the latest; the refetch then goes on. */
export async function refreshHome(): Promise<void> {
  const requests = sections.map(({ queryKey }) => queryClient.refetchQueries({ queryKey, type: 'active' }))
  await withTimeout(REFRESH_TIMEOUT, Promise.all(requests), 'Refreshing the home timed out').catch(() => {})
}
