/*
 * Shows a warning once the day's count has reached the limit, and otherwise how many votes are
 * left out of the limit.
 */
import { useTexts } from '#/l10n'
import { TimeIcon, WarningIcon } from '#/ui/icons'

import { dailyBonusVoteLimit } from '../partner-price'

const box = 'mt-8 flex items-center gap-8 rounded-12 px-14 py-8 text-12/18 font-semibold text-balance'
/**
 * A number, to match the count that it is compared with and subtracted from.
 */
const limit = Number(dailyBonusVoteLimit)

/** The number of votes that bonus candy can still buy today. */
export function BonusVotesLeft({ dailyVoteCount }: { dailyVoteCount: number | undefined }) {
  const t = useTexts()
  if (dailyVoteCount !== undefined && dailyVoteCount >= limit) {
    return (
      <p role="status" className={`${box} bg-error/12 text-point-900`}>
        <WarningIcon aria-hidden className="size-16 shrink-0" />
        {t.bonusVotesUsedUp}
      </p>
    )
  }
  // Shows 0 of 0 until the count is known. With a limit of 100, a count of 30 would give 70 of
  // 100.
  const [left, most] = dailyVoteCount === undefined ? [0, 0] : [limit - dailyVoteCount, limit]
  return (
    <p role="status" className={`${box} bg-secondary/35`}>
      <TimeIcon aria-hidden className="size-16 shrink-0" />
      {t.remainingBonusVotes(left, most)}
    </p>
  )
}
