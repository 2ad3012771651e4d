/*
 * Draws one box of the purchase dialog: a currency with its icon, the amount granted, the parts of
 * a bonus and the balance before and after. It does no arithmetic; the dialog passes in amounts
 * that are already formatted.
 */
import { BonusParts } from '#/features/wallet/receipt/BonusParts'
import { useTexts } from '#/l10n'
import type { CandyRewardReceiptPart } from '#/models/candy-receipt'
import { ForwardIcon } from '#/ui/icons'

interface BenefitProps {
  readonly icon: string
  readonly name: string
  /**
   * Text and not a number, because the dialog may put the word for a total before the amount.
   */
  readonly amount: string
  /**
   * Left out for plain star candy, in which case BonusParts gets an empty list.
   */
  readonly parts?: readonly CandyRewardReceiptPart[]
  /** The balance before and after the purchase. */
  readonly balance: readonly [string, string] | undefined
}

/** The amount of one currency that the purchase grants, and the parts of a bonus. */
export function Benefit({ icon, name, amount, parts = [], balance }: BenefitProps) {
  const t = useTexts()
  // An undefined balance leaves out the whole balance line, while the amount still shows.
  return (
    <section className="rounded-12 bg-grey-100 p-12 tabular-nums">
      <p className="flex flex-wrap items-center gap-x-8">
        <span className="flex items-center gap-8 text-14 font-semibold">
          <img src={icon} alt="" className="size-32" />
          {name}
        </span>
        <b className="ml-auto text-18 font-bold text-accessible-primary">{amount}</b>
      </p>
      <BonusParts parts={parts} />
      {balance && (
        <p className="mt-10 flex flex-wrap items-center justify-between gap-x-6 rounded-8 bg-white px-10 py-6 text-12/18 text-grey-700">
          <span>{t.currentBalance(balance[0])}</span>
          <b className="flex items-center gap-6 font-bold text-grey-900">
            <ForwardIcon aria-hidden className="size-14 shrink-0 text-primary" />
            {t.expectedBalance(balance[1])}
          </b>
        </p>
      )}
    </section>
  )
}
