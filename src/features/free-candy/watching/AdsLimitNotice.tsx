/*
 * Tells the user why no ad can be watched: a plain text if ads are disabled, otherwise a notice
 * built from the limits and the counts of watched ads.
 */
import { Dialog } from '@base-ui/react/dialog'

import { texts, useTexts } from '#/l10n'
import { UnderlinedText } from '#/ui/controls/UnderlinedText'
import { showSimpleDialog } from '#/ui/dialogs'

import type { AdsLimit } from './ads-count'

/** Shows which limit was reached, all limits, and when the next ad is available. */
function AdsLimitNotice({ hourly, daily, watchedInHour, watchedInDay, next }: AdsLimit) {
  const t = useTexts()
  // A limit of 0 is not treated as reached, and a count of null gives no line. With 5 of 5 ads in
  // the hour and 7 of 20 in the day, only the hourly line remains; both appear if both are
  // reached.
  const reached = [
    hourly > 0 && watchedInHour !== null && watchedInHour >= hourly && t.hourlyLimitReached(watchedInHour, hourly),
    daily > 0 && watchedInDay !== null && watchedInDay >= daily && t.dailyLimitReached(watchedInDay, daily),
  ].filter((line) => line !== false)
  return (
    <div className="flex flex-col items-center gap-12">
      <Dialog.Title className="text-16 font-bold">{t.adCountExceeded}</Dialog.Title>
      {reached.map((line) => (
        <p key={line} className="font-semibold text-point-900">
          {line}
        </p>
      ))}
      <UnderlinedText
        text={t.limitsPerHourAndDay(hourly, daily)}
        className="text-grey-700"
        underlineThickness={1}
        gap={2}
        maxLines={2}
      />
      {next && (
        <p className="mt-4 w-full rounded-12 bg-grey-100 px-12 py-10 text-grey-700">
          {t.nextAdAvailableAt}
          <b className="block text-16 font-bold text-grey-900 tabular-nums">{next}</b>
        </p>
      )}
    </div>
  )
}

/**
 * Runs outside a component, so it takes the text from texts() and not from the hook.
 */
export const showAdsLimit = (limit: 'disabled' | AdsLimit): Promise<unknown> =>
  limit === 'disabled'
    ? showSimpleDialog({ content: texts().adUnavailable })
    : showSimpleDialog({ contentWidget: <AdsLimitNotice {...limit} /> })
