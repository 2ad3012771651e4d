/*
 * Shows a banner with the name of the event, its extra candy in per cent and its period. All of it
 * comes from the promotion passed in: the banner does not check whether the event is running, so
 * that is up to whoever renders it.
 */
import type { PaymentBadgePromotion } from '#/features/campaigns'
import { useLocale, useTexts } from '#/l10n'
import { formatKoreanPeriod } from '#/l10n/local-format'
import bonusStarCandy from '#/ui/art/bonus-star-candy.svg'
import { BoostIcon } from '#/ui/icons'

import './boost.css'

/** The extra candy in per cent, rounded down. */
const boostPercent = ({ multiplierTenths, extraBonusBps }: PaymentBadgePromotion): number =>
  multiplierTenths === null ? Math.trunc((extraBonusBps ?? 0) / 100) : multiplierTenths * 10 - 100

/** Announces the active event at the top of the store, with its period in Korean time. */
export function CandyBoostPeriodBanner({ promotion }: { promotion: PaymentBadgePromotion }) {
  const t = useTexts()
  const locale = useLocale()
  const { startsAt, endsAt } = promotion
  // A multiplier takes precedence over the basis points: 15 tenths give 15 * 10 - 100 = 50, shown
  // as +50%. Without one, 1250 basis points give 12.5, cut to +12%, and if both are null the
  // banner shows +0%.
  return (
    <section className="boost-banner relative flex items-start gap-8 overflow-hidden rounded-12 border border-point/40 bg-point/10 px-12 py-10">
      <BoostIcon aria-hidden className="mt-1 size-18 shrink-0 text-point-900" />
      <div className="min-w-0 grow">
        <h3 className="flex items-center gap-3 text-14 font-bold text-point-900">
          <span className="min-w-0 grow text-grey-900">{t.candyBoostDay}</span>
          <img src={bonusStarCandy} alt={t.bonusStarCandy} className="boost-candy size-18" />+{boostPercent(promotion)}%
        </h3>
        <p className="mt-2 text-12/18 text-grey-700 tabular-nums">{formatKoreanPeriod(startsAt, endsAt, locale)}</p>
      </div>
      <span aria-hidden className="boost-shine" />
    </section>
  )
}
