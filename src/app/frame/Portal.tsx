import { useRef } from 'react'

import { navigationInfoProvider, PageStack, screenInfoMap, stepBack, useIsUncovered } from '#/navigation'

import { BottomNavigationBar } from './BottomNavigationBar'
import { PortalBar } from './PortalBar'
import { useSwipeRight } from './swipe'
import { TopMenu } from './TopMenu'

/** The main screen: the portal's bars around the pages of its stack. */
export function Portal() {
  const { portalType, showPortal, showTopMenu, showBottomNavigation, voteNavigationStack } = navigationInfoProvider()
  const { mainColor, isLight } = screenInfoMap[portalType]
  const body = useRef<HTMLElement>(null)
  useSwipeRight(body, portalType === 'novel' ? undefined : stepBack)

  return (
    <div className="h-dvh bg-linear-to-r from-secondary to-primary" inert={!useIsUncovered()}>
      <div
        data-portal={portalType}
        style={{ '--portal': mainColor, '--on-portal': isLight ? '#252528' : '#fff' }}
        className="mx-auto flex h-full max-w-[600px] flex-col bg-white"
      >
        <PortalBar shown={showPortal} isLight={isLight} />
        {showTopMenu && <TopMenu />}
        <main ref={body} className="relative grow">
          <div
            className={`absolute inset-0 ${showBottomNavigation ? 'bottom-[calc(--spacing(68)+env(safe-area-inset-bottom))]' : ''}`}
          >
            <PageStack pages={voteNavigationStack} />
          </div>
          {showBottomNavigation && <BottomNavigationBar />}
        </main>
      </div>
    </div>
  )
}
