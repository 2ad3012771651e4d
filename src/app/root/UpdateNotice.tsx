/*
 * Offers a newer version in a notification bar with a button to the store page and a five-second
 * countdown. A variable of the module remembers the last announced pair of versions, so repeated
 * calls with the same pair do nothing.
 */
import { useTexts } from '#/l10n'
import type { UpdateInfo } from '#/settings'
import { showOverlayNotification } from '#/ui/feedback/showOverlayNotification'
import { SmoothCircularCountdown } from '#/ui/motion/SmoothCircularCountdown'
import { openStorePage } from '#/ui/store-page'

function UpdateBar({ latestVersion, url }: UpdateInfo) {
  const t = useTexts()
  return (
    <div className="flex min-h-56 flex-wrap items-center justify-center gap-x-8 bg-sub px-16 py-12 text-center font-medium">
      <span>{t.newVersionAvailable(latestVersion)}</span>
      <span className="flex items-center gap-8">
        <button type="button" onClick={() => void openStorePage(url)} className="tap-44 font-bold underline">
          {t.update}
        </button>
        <SmoothCircularCountdown seconds={5} />
      </span>
    </div>
  )
}

/**
 * Kept outside the component so that it survives when MainScreen unmounts and mounts again.
 */
let lastShown = ''

/** Shows a notice for each new version, but only once until the app restarts. */
export function showUpdateNotice(updateInfo: UpdateInfo): void {
  // With 1.2.0 installed and 1.3.0 available the key is "1.2.0->1.3.0"; a later 1.4.0 gives a
  // different key and is announced again.
  const versions = `${updateInfo.currentVersion}->${updateInfo.latestVersion}`
  if (versions === lastShown) return
  lastShown = versions
  showOverlayNotification(<UpdateBar {...updateInfo} />)
}
