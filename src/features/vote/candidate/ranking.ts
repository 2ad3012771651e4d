import { formatDecimal } from '#/l10n'
import type { VoteItemModel } from '#/models/vote'

import { totalOf } from './candidate'

/** Returns the ranks of a sorted list. Equal totals share a rank: 1, 2, 2, 4. */
export function rankVoteItems(items: readonly VoteItemModel[]): readonly number[] {
  const ranks: number[] = []
  items.forEach((item, index) => {
    const before = items[index - 1]
    ranks.push(before && totalOf(before) === totalOf(item) ? ranks[index - 1]! : index + 1)
  })
  return ranks
}

/** A small share gets more decimals, up to four. */
export function formatVotePercent(total: number, sum: number): string {
  if (total <= 0 || sum <= 0) return '—'
  const percent = (total / sum) * 100
  if (percent < 0.0001) return `<${formatDecimal(0.0001, 4)}%`
  return `${formatDecimal(percent, Math.min(4, Math.max(2, 1 - Math.floor(Math.log10(percent)))))}%`
}

interface GapTooltipTarget {
  readonly voteItemId: number
  /** The number of votes behind the first candidate. */
  readonly gap: number
}

/** Returns the second candidate, unless it shares its rank. */
export function findGapTooltipTarget(items: readonly VoteItemModel[]): GapTooltipTarget | undefined {
  const [first, second, third] = items
  if (!first || !second || totalOf(first) === totalOf(second)) return undefined
  if (third && totalOf(third) === totalOf(second)) return undefined
  return { voteItemId: second.id, gap: totalOf(first) - totalOf(second) }
}
