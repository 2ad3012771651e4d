import { navigationInfoProvider, popDrawerPage, useOverlay } from '#/navigation'
import { TopPage } from '#/navigation/TopPage'
import { Screen } from '#/ui/controls/Screen'

/** The drawer: the person's own pages, the top one of their stack. */
export function MyPageScreen() {
  const { close } = useOverlay()
  const { myPageTitle, drawerNavigationStack } = navigationInfoProvider()
  return (
    <Screen title={myPageTitle} onBack={() => popDrawerPage() || close()}>
      <TopPage pages={drawerNavigationStack} />
    </Screen>
  )
}
