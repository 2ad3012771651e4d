import { useTexts } from '#/l10n'
import { usePageChrome } from '#/navigation'
import { EmptyView } from '#/ui/lists/EmptyView'

/** All that the novel portal holds: there are no novels yet. Without a store, it shows no candy either. */
export function NovelPage() {
  const t = useTexts()
  usePageChrome({
    showBottomNavigation: true,
    showPortal: true,
    showTopMenu: true,
    pageTitle: t.navHome,
    showMyPoint: false,
  })
  return <EmptyView message={t.preparing} />
}
