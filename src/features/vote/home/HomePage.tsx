import { useDeferredValue, useRef } from 'react'

import { queryClient } from '#/backend/query-client'
import { currentUserId } from '#/backend/session'
import { withTimeLimit } from '#/core/time-limit'
import { usePageChrome } from '#/navigation'
import { PullToRefresh } from '#/ui/lists/PullToRefresh'

import { asyncBannerListProvider, CommonBanner } from '#/features/banners'
import { asyncActiveFeaturedVotesProvider } from './featured/featured-votes'
import { FeaturedVotesSection } from './featured/FeaturedVotesSection'
import { homeViewStateProvider } from './home-view-state'
import { asyncLatestMediaProvider } from './latest-media'
import { LatestMediaSection } from './LatestMediaSection'
import { RewardListSection } from './RewardListSection'
import { asyncRewardListProvider } from '../rewards/rewards'
import { useScrollPlace } from './use-scroll-place'

const LONGEST_REFRESH = 8000

/** Everything stays as it is until the new has come. */
async function refreshHome(): Promise<void> {
  const banners = { queryKey: ['asyncBannerListProvider', 'vote_home'] }
  const campaigns = { queryKey: ['homePromotionCampaignProvider'] }
  const sections = [
    banners,
    campaigns,
    asyncRewardListProvider,
    asyncLatestMediaProvider,
    asyncActiveFeaturedVotesProvider,
  ]
  const reads = sections.map(({ queryKey }) => queryClient.refetchQueries({ queryKey }))
  await withTimeLimit(LONGEST_REFRESH, Promise.all(reads), 'The home was not read in time').catch(() => {})
}

/** Asks for what the first frame of the home shows before it is drawn. */
export const prefetchHome = (): Promise<unknown> =>
  Promise.all([
    queryClient.prefetchQuery(asyncActiveFeaturedVotesProvider),
    queryClient.prefetchQuery(asyncBannerListProvider('vote_home', currentUserId())),
  ])

/** The first page of the application: what there is to vote on, what it brings, and what is new. */
export function HomePage() {
  usePageChrome({ showBottomNavigation: true, showPortal: true, showTopMenu: false })
  const scroller = useRef<HTMLDivElement>(null)
  const content = useRef<HTMLDivElement>(null)
  useScrollPlace(scroller, content)
  // The first frame holds what it shows; what lies below follows at once. Who comes back far down needs it all.
  const isWhole = useDeferredValue(true, homeViewStateProvider.getState().scrollOffset > 0)
  return (
    <PullToRefresh ref={scroller} onRefresh={refreshHome}>
      <div ref={content} className="pb-24">
        <CommonBanner location="vote_home" aspectRatio={1.965} />
        <FeaturedVotesSection />
        {isWhole && <RewardListSection />}
        {isWhole && <LatestMediaSection />}
      </div>
    </PullToRefresh>
  )
}
