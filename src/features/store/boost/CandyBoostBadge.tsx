import { useTexts } from '#/l10n'

const LOOK = 'rounded-full border border-point/40 bg-point/10 px-8 py-2 text-10/14 font-bold text-point-900'

/** Marks a product with an event bonus. Without a multiplier, it shows "Event" instead of the percentage. */
export function CandyBoostBadge({ multiplierTenths }: { multiplierTenths: number | null }) {
  const t = useTexts()
  if (multiplierTenths === null) return <span className={LOOK}>{t.event}</span>
  const percent = multiplierTenths * 10 - 100
  return (
    <span role="img" aria-label={t.eventBonusPercent(percent)} className={LOOK}>
      +{percent}%
    </span>
  )
}
