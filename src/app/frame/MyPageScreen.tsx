import { useTexts } from '#/l10n'
import { navigationInfoProvider, popDrawerPage, useLastLoaded, useOverlay } from '#/navigation'
import { TopPage } from '#/navigation/TopPage'
import { Screen } from '#/ui/controls/Screen'

/** The drawer with the user's own pages. Shows the top page of their stack. */
export function MyPageScreen() {
  const t = useTexts()
  const { close } = useOverlay()
  const latest = navigationInfoProvider(({ drawerNavigationStack }) => drawerNavigationStack.at(-1)!)
  const page = useLastLoaded(latest, latest.component)
  return (
    <Screen title={page.chrome.pageTitle?.(t)} onBack={() => popDrawerPage() || close()}>
      <TopPage page={page} isLeft={page !== latest} />
    </Screen>
  )
}
