/*
 * Draws the parts of a bonus as labelled badges with a plus sign between them, and nothing for an
 * empty list.
 */
import { Fragment } from 'react'

import { useLocale, useTexts } from '#/l10n'
import { formatGroupedAmount } from '#/l10n/local-format'
import type { CandyRewardReceiptPart } from '#/models/candy-receipt'

/**
 * The keys are the values of a part's kind, so a new kind needs an entry here.
 */
const looks = {
  productBonus: 'border-grey-300 text-grey-700',
  eventBonus: 'border-point text-point-900',
}

/** Splits a purchase bonus into the product's own bonus and the one of an event. */
export function BonusParts({ parts }: { parts: readonly CandyRewardReceiptPart[] }) {
  // The kind is also the React key, so a receipt item should have one part per kind.
  const t = useTexts()
  const locale = useLocale()
  if (parts.length === 0) return null
  return (
    <p className="mt-8 flex flex-wrap items-center justify-end gap-x-6 gap-y-4 text-12/18 font-bold text-grey-600 tabular-nums">
      {parts.map(({ kind, amount }, index) => (
        <Fragment key={kind}>
          {index > 0 && '+'}
          <span className={`rounded-8 border bg-white px-8 py-4 ${looks[kind]}`}>
            {kind === 'eventBonus' ? t.event : t.baseAmount} {formatGroupedAmount(amount, locale)}
          </span>
        </Fragment>
      ))}
    </p>
  )
}
