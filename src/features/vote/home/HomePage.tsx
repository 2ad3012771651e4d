import { useDeferredValue, useLayoutEffect, useRef, useState } from 'react'

import { queryClient } from '#/backend/query-client'
import { currentUserId } from '#/backend/session'
import { asyncBannerListProvider, CommonBanner } from '#/features/banners'
import { restoreScroll } from '#/navigation'
import { PullToRefresh } from '#/ui/lists/PullToRefresh'

import { asyncActiveFeaturedVotesProvider } from './featured/featured-votes'
import { FeaturedVotesSection } from './featured/FeaturedVotesSection'
import { homeViewStateProvider, updateScrollOffset } from './home-view-state'
import { LatestMediaSection } from './LatestMediaSection'
import { refreshHome } from './refresh-home'
import { RewardListSection } from './RewardListSection'

/** Prefetches the data that the first frame of the home shows. */
export const prefetchHome = (): Promise<unknown> =>
  Promise.all([
    queryClient.prefetchQuery(asyncActiveFeaturedVotesProvider),
    queryClient.prefetchQuery(asyncBannerListProvider('vote_home', currentUserId())),
  ])

export function HomePage() {
  const scroller = useRef<HTMLDivElement>(null)
  useLayoutEffect(
    () => restoreScroll(scroller.current!, homeViewStateProvider.getState().scrollOffset, updateScrollOffset),
    [],
  )
  // The first frame renders only what is visible, the next one the rest. A restored scroll position needs all of it.
  const isWhole = useDeferredValue(true, homeViewStateProvider.getState().scrollOffset > 0)
  /** How often the user has pulled the page down: the banners then start again at the first one. */
  const [refreshes, setRefreshes] = useState(0)
  const refresh = () => refreshHome(() => setRefreshes((count) => count + 1))
  return (
    <PullToRefresh ref={scroller} onRefresh={refresh}>
      <div className="pb-24">
        <CommonBanner key={refreshes} location="vote_home" aspectRatio={1.965} />
        <FeaturedVotesSection />
        {isWhole && <RewardListSection />}
        {isWhole && <LatestMediaSection />}
      </div>
    </PullToRefresh>
  )
}
