import { useTexts, type TextKey } from '#/l10n'
import { useOverlay, usePageChrome } from '#/navigation'
import nothingYet from '#/ui/art/empty-nothing-yet.svg'

import { RoundBackButton } from './RoundBackButton'

function NothingYet() {
  const t = useTexts()
  return (
    <div className="grid grow place-content-center justify-items-center gap-24 p-16">
      <img src={nothingYet} alt="" className="h-150 w-200" />
      <p className="text-14/20 text-[#5d5f66]">{t.preparing}</p>
    </div>
  )
}

/** A room that is not furnished yet, under the title of its page. */
export const emptyPage = (title: TextKey) =>
  function EmptyPage() {
    const t = useTexts()
    usePageChrome({ showBottomNavigation: true, showPortal: true, showTopMenu: true, pageTitle: t[title] })
    return (
      <div className="flex h-full flex-col">
        <NothingYet />
      </div>
    )
  }

/** The same over the whole screen, with its own way back. */
export const emptyScreen = (title: TextKey) =>
  function EmptyScreen() {
    const t = useTexts()
    const { close } = useOverlay()
    return (
      <div className="flex h-full flex-col">
        <ScreenBar title={t[title]} onBack={close} />
        <NothingYet />
      </div>
    )
  }
