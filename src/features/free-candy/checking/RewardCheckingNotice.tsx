/*
 * Draws a pill near the bottom of the screen for the signed-in user's first check in
 * `adRewardRecoveryProvider`. `pollReward` mounts one notice per check, so another takes over when
 * the first leaves the list.
 */
import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import { navigationInfoProvider, overlaysProvider, topPage, useHasNoOverlay } from '#/navigation'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { adShortformFullscreenPage } from '../shortform/show-shortform-ad'
import { adRewardRecoveryProvider, type Check } from './recovery'

/** Shows on every page that a reward is being checked. Of several concurrent checks, only the first shows it. */
export function RewardCheckingNotice({ check }: { check: Check }) {
  const t = useTexts()
  const userId = useUserId()
  // Compared by identity: `pollReward` puts the same object into the list and into the prop, and a
  // copy would never match.
  const isFirst = adRewardRecoveryProvider(({ checking }) => checking.find(({ owner }) => owner === userId) === check)
  const hasNoOverlay = useHasNoOverlay()
  const hasBar = navigationInfoProvider((state) => topPage(state).chrome.showBottomNavigation) && hasNoOverlay
  // The ad's link button spans 24 to at least 76 above the safe area, so the notice moves up to
  // 84.
  const isAboveAd = overlaysProvider(({ entries }) =>
    entries.some(({ kind }) => kind === adShortformFullscreenPage.kind),
  )
  if (!isFirst) return null
  return (
    <p
      className={`absolute inset-x-16 mx-auto flex w-fit animate-appear items-center gap-8 rounded-full bg-white px-12 py-8 font-medium shadow-card inset-ring-1 inset-ring-grey-200 ${hasBar || isAboveAd ? 'bottom-[calc(--spacing(84)+env(safe-area-inset-bottom))]' : 'bottom-[calc(--spacing(24)+env(safe-area-inset-bottom))]'}`}
    >
      <SmallPulseLoadingIndicator />
      {t.checkingReward}
    </p>
  )
}
