/*
 * Shows the wallet's total as a button that leads to the store. The same total, or its substitute
 * while there is none, goes into both the visible text and the label for screen readers.
 */
import { formatCount, useTexts } from '#/l10n'
import { totalCandy } from '#/models/wallet-summary'
import starCandy from '#/ui/art/star-candy.svg'
import { PlusIcon } from '#/ui/icons'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { openStore } from './open-store'
import { useWalletSummary } from './wallet-summary'

/** The total of all candy of the user. A tap opens the store. */
export function CommonMyPoint() {
  const t = useTexts()
  const { data, isError } = useWalletSummary()
  // Stays undefined until there is data, which selects the fallbacks below. They test the total
  // before `isError`, so a number that is still held wins over a failed refetch.
  const total = data && formatCount(totalCandy(data))
  return (
    <button
      type="button"
      aria-label={`${t.navStore}, ${total ?? (isError ? t.loadWalletFailed : t.loading)}`}
      onClick={() => openStore()}
      className="press tap-44 rounded-full bg-linear-to-r from-secondary to-primary p-1"
    >
      <span className="flex min-h-24 items-center gap-4 rounded-full bg-white pr-6 pl-4">
        <img src={starCandy} alt="" className="size-16" />
        <span className="min-w-32 text-right text-12/16 font-bold text-primary tabular-nums">
          {total ?? (isError ? '?' : <ShimmerLoading className="h-12 w-32 rounded-4" />)}
        </span>
        <PlusIcon className="size-12 text-primary" strokeWidth={2.4} />
      </span>
    </button>
  )
}
