import { useTexts, type TextKey } from '#/l10n'
import { usePageChrome } from '#/navigation'
import { EmptyView } from '#/ui/lists/EmptyView'

const NothingYet = () => <EmptyView message={useTexts().preparing} />

/** A room that is not furnished yet, under the title of its page. */
export const emptyPage = (title: TextKey) =>
  function EmptyPage() {
    const t = useTexts()
    usePageChrome({ showBottomNavigation: true, showPortal: true, showTopMenu: true, pageTitle: t[title] })
    return <NothingYet />
  }
