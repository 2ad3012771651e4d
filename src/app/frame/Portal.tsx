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

/** The pages that users open most often, besides the tabs. The community is linked by a banner of the home page. */
const frequentPages: Partial<Record<PortalType, readonly { preload: () => Promise<unknown> }[]>> = {
  vote: [voteDetailPage, voteDetailAchievePage, communityHomePage],
  pic: [galleryDetailPage],
  community: [boardHomePage, postViewPage, goonghapListPage],
}

/** Preloads the code that the user may need next, after the first page has had time to load. */
function usePreloadPages(portalType: PortalType): void {
  useEffect(() => {
    const timer = setTimeout(() => {
      const tabs = screenInfoMap[portalType].bottomNavigationItems.map(({ page }) => page().component)
      // `simpleDialog` shows errors, so it must open offline too.
      const others = [
        ...(frequentPages[portalType] ?? []),
        candyInBar,
        areaSelector,
        myPageDrawer,
        myPage,
        simpleDialog,
      ]
      for (const { preload } of [...tabs, ...others]) void preload()
    }, 2_000)
    return () => clearTimeout(timer)
  }, [portalType])
}

/** The main screen: the bars of the portal around its page stack. */
export function Portal() {
  const latest = navigationInfoProvider()
  // Until the next page has loaded, the previous one stays, with its bars and colours.
  const navigation = useLastLoaded(latest, topPage(latest).component)
  const { portalType, voteNavigationStack } = navigation
  const { chrome } = topPage(navigation)
  const { showPortal, showTopMenu, showBottomNavigation } = chrome
  const isSignedIn = useUserId() !== null
  const isFirstPage = voteNavigationStack.length === 1
  const hasWayBack = canGoBack(navigation)
  const body = useRef<HTMLElement>(null)
  useSwipeRight(body, portalType === 'novel' ? undefined : goBackThrottled)

  usePreloadPages(portalType)
  // Runs before the layout effects that measure the page. Afterwards the browser would have to compute all styles again.
  useInsertionEffect(() => {
    // On the document, because overlays use the same colours.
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
