/*
 * Renders two rows that lead from an artist to the readings. The fortune row first has to fetch
 * the year to open, so it runs as a mutation and is disabled meanwhile. The other row navigates at
 * once. Both check the sign-in state when tapped.
 */
import { useMutation } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { serverNow } from '#/backend/server-clock'
import { toDate } from '#/core/date-time'
import { logger } from '#/core/logger'
import { isLoggedIn, showRequireLoginDialog } from '#/features/account'
import { useTexts } from '#/l10n'
import { fortunePage, goonghapListPage, pushCommunityPage, show } from '#/navigation'
import { showSimpleDialog } from '#/ui/dialogs'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { ArrowRightIcon } from '#/ui/icons'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

/** Returns the current year, or else the closest earlier or, if there is none, later year that has a fortune. */
async function fetchFortuneYear(artistId: number): Promise<number | undefined> {
  const fortunes = await query((db) =>
    db.from('fortune_telling').select('year').eq('artist_id', artistId).order('year', { ascending: false }),
  )
  const years = parseRows(fortunes, ({ year }) => year as number)
  // The server's clock decides, so a device with a wrong date still gets the right year.
  const currentYear = toDate(serverNow()).getFullYear()
  // The years are in descending order, so `find` returns the latest one that is not in the future.
  // In 2025, the years 2026, 2024 and 2023 give 2024. If there are only 2027 and 2026, `find`
  // fails and the last one, 2026, is the closest. Without rows the result is undefined.
  return years.find((year) => year <= currentYear) ?? years.at(-1)
}

/** Opens the artist's fortune of the year, and the goonghap: how well the user and the artist match. */
export function ArtistReadings({ artistId, isStillSeen }: { artistId: number; isStillSeen: () => boolean }) {
  const t = useTexts()
  // Callbacks given to `useMutation` run even after the component has unmounted. Each therefore
  // asks `isStillSeen` before it shows something, or a late answer would open a page or a message
  // over whatever the user has moved on to.
  const { mutate: openFortune, isPending } = useMutation({
    mutationFn: () => fetchFortuneYear(artistId),
    onSuccess(year) {
      if (!isStillSeen()) return
      if (year) void show(fortunePage({ artistId, year }))
      else void showSimpleDialog({ content: t.noFortuneYet })
    },
    onError(error) {
      logger.error('Fetching the years of the fortunes failed', error)
      if (isStillSeen()) SnackbarUtil.showErrorSnackbar(t.errorOccurred)
    },
  })
  const rows = [
    { label: t.myArtistFortune, open: () => openFortune(), isLoading: isPending },
    { label: t.goonghapWithMe, open: () => pushCommunityPage(goonghapListPage({ artistId })), isLoading: false },
  ]
  return rows.map(({ label, open, isLoading }) => (
    <button
      key={label}
      type="button"
      disabled={isLoading}
      aria-busy={isLoading}
      onClick={() => (isLoggedIn() ? open() : void showRequireLoginDialog())}
      className="flex min-h-44 w-full items-center justify-between gap-8 border-b border-grey-200 py-8 text-left typo-body14B text-accessible-primary active:bg-grey-100"
    >
      {label}
      {isLoading ? <SmallPulseLoadingIndicator /> : <ArrowRightIcon aria-hidden className="-mr-6 size-20 shrink-0" />}
    </button>
  ))
}
