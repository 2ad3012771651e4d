import { useTexts, type TextKey } from '#/l10n'
import { useOverlay, usePageChrome } from '#/navigation'
import { EmptyView } from '#/ui/lists/EmptyView'

import { Screen } from '#/ui/controls/Screen'

const NothingYet = () => <EmptyView message={useTexts().preparing} />

/** A room that is not furnished yet, under the title of its page. */
export const emptyPage = (title: TextKey) =>
  function EmptyPage() {
    const t = useTexts()
    usePageChrome({ showBottomNavigation: true, showPortal: true, showTopMenu: true, pageTitle: t[title] })
    return <NothingYet />
  }

/** The same over the whole screen, with its own way back. */
export const emptyScreen = (title: TextKey) =>
  function EmptyScreen() {
    const t = useTexts()
    const { close } = useOverlay()
    return (
      <Screen title={t[title]} onBack={close}>
        <NothingYet />
      </Screen>
    )
  }
