import type { QueryKey } from '@tanstack/react-query'

import { queryClient } from '#/backend/query-client'
import { withTimeout } from '#/core/timeout'

import { asyncRewardListProvider } from '../rewards/rewards'
import { asyncActiveFeaturedVotesProvider } from './featured/featured-votes'
import { asyncLatestMediaProvider } from './latest-media'

/** In milliseconds. */
const REFRESH_TIMEOUT = 8000

const banners = { queryKey: ['asyncBannerListProvider', 'vote_home'] }
const otherSections = [
  { queryKey: ['homePromotionCampaignProvider'] },
  asyncRewardListProvider,
  asyncLatestMediaProvider,
  asyncActiveFeaturedVotesProvider,
]

const refetch = ({ queryKey }: { readonly queryKey: QueryKey }) =>
  queryClient.refetchQueries({ queryKey, type: 'active' })

/**
 * Refetches all sections of the home. Resolves after 8 s at the latest; the refetch then goes on. `onBanners` is called as
 * soon as the banners are refetched.
 */
export async function refreshHome(onBanners?: () => void): Promise<void> {
  const requests = [refetch(banners).then(onBanners), ...otherSections.map(refetch)]
  await withTimeout(REFRESH_TIMEOUT, Promise.all(requests), 'Refreshing the home timed out').catch(() => {})
}
