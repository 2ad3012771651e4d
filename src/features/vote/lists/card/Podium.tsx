import type { VoteItemModel } from '#/models/vote'

import { rankVoteItems } from '../../candidate/ranking'
import type { VoteState } from '../../vote-state'
import { CARD_FRAME } from './card-frame'
import { slideIn } from './slide-in'
import { VoteCardColumnVertical } from './VoteCardColumnVertical'

interface PodiumProps {
  /** The first three, or fewer. */
  readonly leaders: readonly VoteItemModel[]
  readonly status: VoteState
}

/** Who leads a vote: the first in the middle, and two face to face. Equal votes stand equally high. */
export function Podium({ leaders, status }: PodiumProps) {
  if (leaders.length === 0) return <p className="py-24 text-center text-grey-700">No vote items available</p>
  const isDuel = leaders.length === 2
  const ranks = rankVoteItems(leaders)
  const columns = leaders.map((item, place) => (
    <VoteCardColumnVertical key={item.id} item={item} rank={ranks[place]!} status={status} />
  ))
  const [first, second, third] = columns
  return (
    <div className={`${CARD_FRAME} border-primary`}>
      <ol ref={slideIn} className={`flex grow justify-evenly pt-16 ${isDuel ? 'px-40' : 'px-8'}`}>
        {isDuel ? (
          <>
            {first}
            <li aria-hidden className="self-end pb-60 text-16 font-bold text-primary">
              VS
            </li>
            {second}
          </>
        ) : (
          <>
            {second}
            {first}
            {third}
          </>
        )}
      </ol>
    </div>
  )
}
