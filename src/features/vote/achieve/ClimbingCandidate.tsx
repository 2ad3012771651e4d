/*
 * Renders the candidate as one sticky button with picture, name and a bar that carries the vote
 * count. It reuses the row motion of the ranking as a list of one. The hook receives the total and
 * returns two refs, one for the bar and one for the gain, whose element is rendered empty and
 * transparent and gets its content through the ref.
 */
import { useState } from 'react'

import { formatCount } from '#/l10n'
import type { VoteItemModel } from '#/models/vote'
import starCandy from '#/ui/art/star-candy.svg'

import { candidateNames, totalOf } from '../candidate/candidate'
import { CandidatePicture } from '../candidate/CandidatePicture'
import { medalRing } from '../candidate/medals'
import { SeenRows, useRowMotion } from '../detail/ranking/row-motion'

interface ClimbingCandidateProps {
  readonly item: VoteItemModel
  /**
   * Controls only the star candy image. The button is never disabled, so `onVote` is also called
   * for taps while this is false.
   */
  readonly canVote: boolean
  readonly onVote: () => void
}

/** The only candidate of an achievement vote. A tap opens the voting dialog. */
export function ClimbingCandidate({ item, canVote, onVote }: ClimbingCandidateProps) {
  const { name, group } = candidateNames(item)
  const total = totalOf(item)
  const score = formatCount(total)
  // The initializer runs once per mount, so the same `SeenRows` is passed on each render. Creating
  // it directly in the body would discard whatever it has recorded about earlier renders.
  const [seen] = useState(() => new SeenRows())
  // Rank and position are constants because there is no other candidate to change places with;
  // only the total and its formatted score vary.
  const { gain, bar } = useRowMotion({ id: item.id, total, rank: 1, position: 0, score }, seen)
  return (
    <button
      type="button"
      onClick={onVote}
      className="sticky top-0 z-1 flex min-h-92 w-full items-center gap-12 bg-white px-24 text-left"
    >
      <span className={`grid size-80 shrink-0 place-items-center ${medalRing(0)}`}>
        <CandidatePicture voteItem={item} className="size-70" />
      </span>
      <span className="flex min-w-0 grow flex-col gap-8">
        <span className="flex items-baseline gap-4">
          <span className="min-w-0 truncate text-16 font-bold">
            {name} {group && <span className="typo-caption10SB text-grey-700">{group}</span>}
          </span>
          <span
            ref={gain}
            aria-hidden
            className="ml-auto pr-14 text-12 font-semibold text-primary opacity-0 tabular-nums"
          />
        </span>
        <span
          ref={bar}
          className="text-glow block overflow-clip rounded-10 bg-common-gradient pr-14 text-right text-12/20 font-semibold text-white tabular-nums"
        >
          {score}
        </span>
      </span>
      {canVote && <img src={starCandy} alt="" className="mt-24 size-24 shrink-0" />}
    </button>
  )
}
