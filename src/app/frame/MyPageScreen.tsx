import { navigationInfoProvider, popDrawerPage, TopPage, useOverlay } from '#/navigation'

import { ScreenBar } from './ScreenBar'

/** The drawer: the person's own pages, the top one of their stack. */
export function MyPageScreen() {
  const { close } = useOverlay()
  const { myPageTitle, drawerNavigationStack } = navigationInfoProvider()
  return (
    <div className="flex h-full flex-col">
      <ScreenBar title={myPageTitle} onBack={() => popDrawerPage() || close()} />
      <div className="min-h-0 grow">
        <TopPage pages={drawerNavigationStack} />
      </div>
    </div>
  )
}
