/*
 * Sums up a reading in one box: an error notice, the score with a bar, or a teaser that names the
 * artist. The status is looked at first, then whether the reading is paid and has a result to
 * show. The list leaves the choice of language to `anyResult`, whereas a page that already shows a
 * result can pass it in.
 */
import { artistName, useLocale, useTexts } from '#/l10n'
import type { GoonghapModel, LocalizedGoonghap } from '#/models/goonghap'
import reading from '#/ui/art/reading.svg'
import { ErrorIcon } from '#/ui/icons'

import { anyResult } from '../result/languages'

interface GoonghapScoreWidgetProps {
  readonly goonghap: GoonghapModel
  /** The result that the page shows, so that the score title is in the same language. */
  readonly result?: LocalizedGoonghap
}

/** Shows the score of a paid reading, a teaser for an unpaid one, or that the reading failed. */
export function GoonghapScoreWidget({ goonghap, result }: GoonghapScoreWidgetProps) {
  const t = useTexts()
  const locale = useLocale()
  const shown = result ?? anyResult(goonghap, locale)
  // Comes before the check for payment, so a failed reading shows the error even if it is paid or
  // has a result.
  if (goonghap.status === 'error')
    return (
      <p className="flex min-h-72 items-center gap-12 rounded-20 bg-white px-24 py-8 text-grey-700 shadow-card">
        <ErrorIcon aria-hidden className="size-24 shrink-0" />
        {t.errorOccurred}
      </p>
    )
  // A paid reading without a result yet falls through to the teaser, since there is no score to
  // show.
  if (shown && goonghap.isPaid) return <AnimatedGoonghapBar score={shown.score} scoreTitle={shown.scoreTitle} />
  return (
    <p className="flex min-h-72 items-center gap-16 rounded-20 bg-linear-to-r from-secondary to-primary to-35% px-16 py-8 font-semibold text-on-primary shadow-card">
      <img src={reading} alt="" className="w-72 shrink-0" />
      <span className="min-w-0 wrap-anywhere">{t.whatPercentage(artistName(goonghap.artist.name))}</span>
    </p>
  )
}

function AnimatedGoonghapBar({ score, scoreTitle }: { score: number; scoreTitle: string }) {
  // Limits only the width of the bar: a score of 120 fills it and -5 leaves it empty, while the
  // text shows the number as it is.
  const share = Math.min(Math.max(score, 0), 100)
  return (
    <div className="rounded-20 bg-white px-16 py-12 shadow-card">
      <p className="flex flex-wrap items-baseline gap-x-8">
        <b className="text-24 font-bold text-primary tabular-nums">{score}%</b>
        <span className="min-w-0 font-semibold wrap-anywhere">{scoreTitle}</span>
      </p>
      <div className="mt-8 h-12 overflow-hidden rounded-full bg-grey-200">
        <div
          style={{ width: `${share}%` }}
          className="h-full rounded-full bg-common-gradient transition-[width] duration-1000 ease-in-out starting:w-0!"
        />
      </div>
    </div>
  )
}
