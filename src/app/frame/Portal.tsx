import { useEffect, useInsertionEffect, useRef } from 'react'

import { useUserId } from '#/backend/session'
import {
  boardHomePage,
  canGoBack,
  communityHomePage,
  galleryDetailPage,
  goonghapListPage,
  myPage,
  myPageDrawer,
  navigationInfoProvider,
  PageStack,
  postViewPage,
  screenInfoMap,
  goBackThrottled,
  topPage,
  useHasNoOverlay,
  useLastLoaded,
  voteDetailAchievePage,
  voteDetailPage,
  type PortalType,
} from '#/navigation'
import { simpleDialog } from '#/ui/dialogs'

import { BottomNavigationBar } from './BottomNavigationBar'
import { portalColors } from './portal-colors'
import { PortalBar } from './PortalBar'
import { useSwipeRight } from './swipe'
import { areaSelector, candyInBar } from './top-menu-items'
import { TopMenu } from './TopMenu'

/** What most taps in a portal lead to, besides its tabs; a banner of the home leads to the community. */
const beyondTabs: Partial<Record<PortalType, readonly { preload: () => Promise<unknown> }[]>> = {
  vote: [voteDetailPage, voteDetailAchievePage, communityHomePage],
  pic: [galleryDetailPage],
  community: [boardHomePage, postViewPage, goonghapListPage],
}

/** Fetches what the person may want next, once the first page has had the phone for itself. */
function usePreparedPages(portalType: PortalType): void {
  useEffect(() => {
    const timer = setTimeout(() => {
      const tabs = screenInfoMap[portalType].bottomNavigationItems.map(({ page }) => page().component)
      // With them the dialog that says what went wrong: it must open without a network.
      const others = [...(beyondTabs[portalType] ?? []), candyInBar, areaSelector, myPageDrawer, myPage, simpleDialog]
      for (const { preload } of [...tabs, ...others]) void preload()
    }, 2_000)
    return () => clearTimeout(timer)
  }, [portalType])
}

/** The main screen: the portal's bars around the pages of its stack. */
export function Portal() {
  const latest = navigationInfoProvider()
  // With the page that is about to go, its bars and colours stay.
  const navigation = useLastLoaded(latest, topPage(latest).component)
  const { portalType, voteNavigationStack } = navigation
  const { chrome } = topPage(navigation)
  const { showPortal, showTopMenu, showBottomNavigation } = chrome
  const isSignedIn = useUserId() !== null
  const isFirstPage = voteNavigationStack.length === 1
  const hasWayBack = canGoBack(navigation)
  const body = useRef<HTMLElement>(null)
  useSwipeRight(body, portalType === 'novel' ? undefined : goBackThrottled)

  usePreparedPages(portalType)
  // Ahead of the effects that measure the page: it would have to be styled again after them.
  useInsertionEffect(() => {
    // On the document, because what lies over the frame wears the same colours.
    for (const [name, color] of Object.entries(portalColors(portalType)))
      document.documentElement.style.setProperty(name, color)
  }, [portalType])

  return (
    <div className="h-dvh bg-common-gradient" inert={!useHasNoOverlay()}>
      <div data-portal={portalType} className="mx-auto flex h-full max-w-[600px] flex-col bg-white">
        <PortalBar shown={showPortal} isLight={screenInfoMap[portalType].isLight} />
        <main ref={body} tabIndex={-1} className="relative flex grow flex-col outline-none">
          {showTopMenu({ isSignedIn, isFirstPage, hasWayBack }) && (
            <TopMenu navigation={navigation} chrome={chrome} isFirstPage={isFirstPage} hasWayBack={hasWayBack} />
          )}
          <div
            className={`relative grow ${showBottomNavigation ? 'mb-[calc(--spacing(68)+env(safe-area-inset-bottom))]' : ''}`}
          >
            <PageStack pages={voteNavigationStack} isLeft={navigation !== latest} />
          </div>
          {showBottomNavigation && <BottomNavigationBar navigation={navigation} />}
        </main>
      </div>
    </div>
  )
}
