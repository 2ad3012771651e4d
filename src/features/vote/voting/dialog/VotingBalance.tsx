/*
 * Shows the star candy balance beside a button for getting more. An undefined balance appears as
 * '…', whereas 0n counts as loaded and is formatted like other amounts.
 */
import { formatCount, useTexts } from '#/l10n'
import starCandy from '#/ui/art/star-candy.svg'
import { PlusIcon } from '#/ui/icons'

interface VotingBalanceProps {
  /** Undefined while loading. */
  readonly balance: bigint | undefined
  /**
   * Can be called while the balance is still loading, too. Closing the dialog and opening the
   * store is left to the caller.
   */
  readonly onRecharge: () => void
}

export function VotingBalance({ balance, onRecharge }: VotingBalanceProps) {
  const t = useTexts()
  return (
    <div className="flex min-h-48 flex-wrap items-center gap-x-4">
      <img src={starCandy} alt={t.myStarCandy} className="size-32 shrink-0" />
      <output className="grow text-16 font-bold text-accessible-primary tabular-nums">
        {balance === undefined ? '…' : formatCount(balance)}
      </output>
      <button
        type="button"
        onClick={onRecharge}
        className="press tap-44 ml-auto flex min-h-36 shrink-0 items-center gap-4 rounded-20 bg-secondary px-12 text-14 font-bold text-accessible-primary inset-ring-1 inset-ring-accessible-primary"
      >
        {t.recharge}
        <PlusIcon aria-hidden className="size-16" strokeWidth={2.4} />
      </button>
    </div>
  )
}
