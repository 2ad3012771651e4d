/*
 * Draws one candidate of the podium as a picture on top of a bar with the names. The rank sets the
 * top padding of the column, and the bar takes the height that is left, so a better rank stands
 * higher. Whether the rank text and the medal ring appear depends on the candidate's total, and
 * the count depends on the status.
 */
import { formatCount, useTexts } from '#/l10n'
import type { VoteItemModel } from '#/models/vote'

import { candidateNames, totalOf } from '../../candidate/candidate'
import { CandidatePicture } from '../../candidate/CandidatePicture'
import { medalRing } from '../../candidate/medals'
import type { VoteState } from '../../vote-state'
import { STEPS } from './card-frame'

interface VoteCardColumnVerticalProps {
  readonly item: VoteItemModel
  /** Starts at 1. Without votes it is not shown and only sets the height. */
  readonly rank: number
  readonly status: VoteState
}

/** One of the leaders on the podium. The number of votes is shown after the end of the vote. */
export function VoteCardColumnVertical({ item, rank, status }: VoteCardColumnVerticalProps) {
  const t = useTexts()
  const { name, group } = candidateNames(item)
  const total = totalOf(item)
  // `STEPS` starts at index 0, so rank 1 gets no padding, rank 2 `pt-33` and rank 3 `pt-55`; equal
  // ranks end at the same height. The negative margin pulls the bar up behind the lower half of
  // the picture, and the bar's top padding of half a face and a little more keeps the name clear
  // of it.
  return (
    <li className={`flex w-(--face) flex-col items-center ${STEPS[rank - 1]}`}>
      {status === 'end' && <span className="mb-2 typo-caption12M text-primary tabular-nums">{formatCount(total)}</span>}
      {total > 0 && <span className="mb-4 typo-caption12B text-center text-point-900">{t.rank(rank)}</span>}
      <span
        className={`z-1 mb-[calc(var(--face)/-2)] grid size-(--face) shrink-0 place-items-center ${total > 0 ? medalRing(rank - 1) : 'rounded-full bg-white'}`}
      >
        <CandidatePicture isNew voteItem={item} className="size-[calc(100%---spacing(8))] border-2 border-white/50" />
      </span>
      <span className="flex w-full grow flex-col justify-end gap-2 bg-[linear-gradient(to_top,var(--color-primary)_--spacing(52),var(--color-secondary))] pt-[calc(var(--face)/2+--spacing(4))] px-2 pb-10 text-center tracking-tight wrap-anywhere text-white">
        <span className="line-clamp-3 text-[length:calc(var(--face)*0.158)] leading-tight font-bold">{name}</span>
        {group && (
          <span className="line-clamp-2 text-[length:calc(var(--face)*0.135)] leading-tight font-semibold">
            {group}
          </span>
        )}
      </span>
    </li>
  )
}
