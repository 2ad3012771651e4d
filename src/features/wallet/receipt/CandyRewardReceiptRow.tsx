/*
 * Shows one currency of a receipt: the amount granted, its parts, the new balance and the expiry.
 * The values are formatted first and then used twice, in the visible text and in one spoken
 * sentence for screen readers.
 */
import { useLocale, useTexts } from '#/l10n'
import { formatGroupedAmount, formatLocalDateTime } from '#/l10n/local-format'
import type { CandyRewardReceiptItem } from '#/models/candy-receipt'

import { currencyIcons, currencyName } from '../currencies'
import { BonusParts } from './BonusParts'

interface CandyRewardReceiptRowProps {
  readonly item: CandyRewardReceiptItem
  /**
   * Selects between the texts for a new balance and for the current holding.
   */
  readonly isPurchase: boolean
}

export function CandyRewardReceiptRow({ item, isPurchase }: CandyRewardReceiptRowProps) {
  const t = useTexts()
  const locale = useLocale()
  const { currency, grantedAmount, balanceAfter, expiresAt, parts } = item
  const name = currencyName(t, currency)
  const granted = formatGroupedAmount(grantedAmount, locale)
  // Compares with undefined so that a balance of zero is still shown. Without a balance, the row
  // says that it will be refreshed shortly.
  const balance = balanceAfter === undefined ? undefined : formatGroupedAmount(balanceAfter, locale)
  const expiry = expiresAt && t.expires(formatLocalDateTime(expiresAt, locale))
  const balanceText = balance && (isPurchase ? t.newBalance(balance) : t.currentHolding(balance))
  // The role "img" hides the content from screen readers, so this label must repeat whatever the
  // row shows. A missing expiry is filtered out before the pieces are joined with commas.
  const spokenText = [
    balance ? t.candyAddedWithBalance(name, granted, balance) : t.candyAddedBalanceLater(name, granted),
    expiry,
    ...parts.map(
      ({ kind, amount }) =>
        `${kind === 'eventBonus' ? t.eventBonus : t.baseBonus} ${t.plusAmount(formatGroupedAmount(amount, locale))}`,
    ),
  ]
  return (
    <div
      role="img"
      aria-label={spokenText.filter(Boolean).join(', ')}
      className="flex items-start gap-12 rounded-16 bg-grey-100 p-16"
    >
      <img src={currencyIcons[currency]} alt="" className="size-44 shrink-0" />
      <div className="min-w-0 grow">
        <p className="flex flex-wrap items-baseline justify-between gap-x-8">
          <span className="text-14 font-semibold">{name}</span>
          <b className="ml-auto text-18 font-bold wrap-anywhere text-primary tabular-nums">
            {parts.length > 0 ? `${t.total} ${granted}` : t.plusAmount(granted)}
          </b>
        </p>
        <BonusParts parts={parts} />
        <p className="mt-6 text-12/18 text-grey-700 tabular-nums">{balanceText ?? t.balanceRefreshesShortly}</p>
        {expiry && <p className="text-12/18 text-grey-700 tabular-nums">{expiry}</p>}
      </div>
    </div>
  )
}
