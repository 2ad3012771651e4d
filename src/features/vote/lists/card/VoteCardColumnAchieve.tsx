/*
 * Draws one milestone as a column: a picture on top of a bar that rises once the top candidate has
 * enough votes. The parent decides how high a reached bar gets, and this component decides whether
 * it is reached.
 */
import { useTexts } from '#/l10n'
import type { VoteAchieve, VoteItemModel } from '#/models/vote'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

import { totalOf } from '../../candidate/candidate'
import { medalRing } from '../../candidate/medals'

interface VoteCardColumnAchieveProps {
  readonly topItem: VoteItemModel
  readonly milestone: VoteAchieve
  /** The height of a reached milestone, from 0 to 1. The last one reaches the top. */
  readonly height: number
}

export function VoteCardColumnAchieve({ topItem, milestone, height }: VoteCardColumnAchieveProps) {
  const t = useTexts()
  // A total equal to the amount is enough.
  const isReached = totalOf(topItem) >= milestone.amount
  const climbed = isReached ? height : 0
  // The spacer and the bar share the free height, and their grow factors add up to 1. A reached
  // milestone with height 0.75 leaves 0.25 to the spacer; one that is not reached leaves
  // everything to it, and its bar keeps the minimum height. The ring is the one for rank 1 on the
  // podium if reached, else the one for rank 2.
  return (
    <li className="flex w-min min-w-56 shrink-0 flex-col items-center">
      <span style={{ flexGrow: 1 - climbed }} />
      {isReached && <span className="mb-4 typo-caption12B whitespace-nowrap text-point-900">{t.done}!</span>}
      <span className={`z-1 -mb-25 grid size-50 shrink-0 place-items-center ${medalRing(isReached ? 0 : 1)}`}>
        <QuorviCachedNetworkImage
          url={milestone.reward.thumbnail ?? ''}
          width={45}
          height={45}
          borderRadius={23}
          className={`border-2 border-white ${isReached ? '' : 'opacity-45'}`}
        />
      </span>
      <span
        style={{ flexGrow: climbed }}
        className={`flex min-h-60 min-w-50 flex-col justify-end px-2 pt-28 pb-10 text-center text-10 leading-label font-semibold tracking-tight ${isReached ? 'bg-[linear-gradient(to_top,var(--color-primary)_--spacing(32),var(--color-secondary))] text-white' : 'bg-grey-200 text-grey-700'}`}
      >
        {t.achievements} {milestone.order}
      </span>
    </li>
  )
}
