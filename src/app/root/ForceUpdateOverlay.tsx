/*
 * Fills the viewport with a message that names the version to update to and a single button that
 * opens the store page. It offers no way to close it, and Home returns it in place of the main
 * screen while the status is updateRequired.
 */
import { useTexts } from '#/l10n'
import type { UpdateInfo } from '#/settings'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { openStorePage } from '#/ui/store-page'

/** Replaces the app if its version is no longer supported. */
export function ForceUpdateOverlay({ updateInfo }: { updateInfo: UpdateInfo }) {
  const t = useTexts()
  return (
    <main className="grid h-dvh place-items-center bg-primary p-24">
      <div className="w-full max-w-[440px] rounded-20 bg-white p-24 text-center">
        <h1 className="text-18 font-bold">{t.updateRequired}</h1>
        <p className="mt-8 text-grey-700">{t.mustUpdateTo(updateInfo.forceVersion)}</p>
        <QuorviActionButton
          label={t.update}
          onPressed={() => void openStorePage(updateInfo.url)}
          className="mt-24 w-full"
        />
      </div>
    </main>
  )
}
