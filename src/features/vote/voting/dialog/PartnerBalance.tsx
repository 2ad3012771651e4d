/*
 * Puts the candy that the user owns beside the partner votes that it can buy. Both columns come
 * from the same purse: the left one shows its fields, the right one what the price functions make
 * of them. Missing values have placeholders, so the layout is there before the data.
 */
import type { ReactNode } from 'react'

import { formatCount, useTexts } from '#/l10n'
import bonusStarCandy from '#/ui/art/bonus-star-candy.svg'
import orzaMark from '#/ui/art/orza-mark.svg'
import starCandy from '#/ui/art/star-candy.svg'
import { DoubleArrowRightIcon } from '#/ui/icons'

import { starCandyVotes, usableBonusVotes, type PartnerPurse } from '../partner-price'

interface PartnerBalanceProps {
  /** Undefined while loading. */
  readonly purse: PartnerPurse | undefined
  /**
   * False while the day's count is loading. The purse may already exist then, so the bonus votes
   * show '-' instead of a number based on an unknown count.
   */
  readonly isCountKnown: boolean
}

/** The user's candy, and the number of partner votes that it can buy. */
export function PartnerBalance({ purse, isCountKnown }: PartnerBalanceProps) {
  const t = useTexts()
  // Compares with undefined because 0n is falsy: an empty balance must appear as a number, not as
  // loading.
  const show = (count: bigint | undefined) => (count === undefined ? '…' : formatCount(count))
  return (
    <div className="flex flex-wrap items-center gap-8 rounded-12 bg-grey-100 px-14 py-10">
      <dl className="flex min-w-min grow basis-0 flex-col gap-6">
        <dt className="text-12 font-semibold text-grey-700">{t.myStarCandy}</dt>
        <Amount icon={starCandy} name={t.starCandy}>
          {show(purse?.starCandy)}
        </Amount>
        <Amount icon={bonusStarCandy} name={t.bonusStarCandy}>
          {show(purse?.bonusStarCandy)}
        </Amount>
      </dl>
      <DoubleArrowRightIcon aria-hidden className="size-20 text-primary" />
      <dl className="flex min-w-min grow basis-0 flex-col gap-6 text-accessible-primary">
        <dt className="text-12 font-semibold">{t.availableOrzaVotes}</dt>
        <Amount icon={orzaMark} name={t.starCandy}>
          {show(purse && starCandyVotes(purse))}
        </Amount>
        <Amount icon={bonusStarCandy} name={t.bonusStarCandy}>
          {isCountKnown ? show(purse && usableBonusVotes(purse)) : '-'}
        </Amount>
      </dl>
    </div>
  )
}

/**
 * Must stand inside a dl. The icon's alt text is the only thing that tells a screen reader which
 * amount this is.
 */
const Amount = ({ icon, name, children }: { icon: string; name: string; children: ReactNode }) => (
  <dd className="flex items-center gap-4 text-14 font-bold tabular-nums">
    <img src={icon} alt={name} className="size-20 shrink-0" />
    {children}
  </dd>
)
