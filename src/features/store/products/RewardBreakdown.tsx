/*
 * Shows the candy of a product on one line, as icons with amounts, and describes the same reward
 * in words for screen readers. Both come from the same preview, but the visible line lists the two
 * bonuses separately, while the spoken text gives their sum first and then the parts.
 */
import type { ReactNode } from 'react'

import { useLocale, useTexts } from '#/l10n'
import { formatGroupedAmount } from '#/l10n/local-format'
import bonusStarCandy from '#/ui/art/bonus-star-candy.svg'
import starCandy from '#/ui/art/star-candy.svg'

import type { PurchaseRewardPreview } from './reward-preview'

const Part = ({ icon, children }: { icon: string; children: ReactNode }) => (
  <span className="inline-flex items-center gap-2">
    <img src={icon} alt="" className="size-16" />
    {children}
  </span>
)

/** The candy of a product, its own bonus and the event's bonus. */
export function RewardBreakdown({ preview }: { preview: PurchaseRewardPreview }) {
  const t = useTexts()
  const locale = useLocale()
  const { baseStarCandy, baseBonusStarCandy, promotionBonus } = preview
  const isEvent = promotionBonus > 0n
  // Amounts are grouped only during an event; otherwise 1000 stays "1000".
  const [star, bonus, event] = [baseStarCandy, baseBonusStarCandy, promotionBonus].map((amount) =>
    isEvent ? formatGroupedAmount(amount, locale) : String(amount),
  ) as [string, string, string]
  const hasBonus = baseBonusStarCandy > 0n
  const allBonus = t.plusAmount(formatGroupedAmount(baseBonusStarCandy + promotionBonus, locale))
  // Conditions that do not hold leave false in the list, which is filtered out before joining. For
  // 1000 candies, a bonus of 50 and 525 from the event, it names 1000, the bonus of 575, then 50
  // and 525. Without an event only the first two entries remain.
  const spokenText = [
    `${t.starCandy} ${star}`,
    (hasBonus || isEvent) && `${t.bonusStarCandy} ${allBonus}`,
    isEvent && hasBonus && `${t.baseBonus} ${t.plusAmount(bonus)}`,
    isEvent && `${t.eventBonus} ${t.plusAmount(event)}`,
  ]
  return (
    <p
      role="img"
      aria-label={spokenText.filter(Boolean).join(', ')}
      className="flex flex-wrap items-center gap-x-8 gap-y-2 text-12/18 font-bold wrap-anywhere text-point-900 tabular-nums"
    >
      <Part icon={starCandy}>{star}</Part>
      {hasBonus && !isEvent && <span className="text-grey-600">+</span>}
      {(hasBonus || isEvent) && (
        <Part icon={bonusStarCandy}>
          {/* Non-breaking spaces, so that a line only breaks after the plus. */}
          {[hasBonus && bonus, isEvent && `${t.event}\u00a0${event}`].filter(Boolean).join('\u00a0+ ')}
        </Part>
      )}
    </p>
  )
}
