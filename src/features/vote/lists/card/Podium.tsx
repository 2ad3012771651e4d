/*
 * Arranges up to three leading candidates as columns in a frame. The ranks are computed among the
 * given leaders and passed on to the columns, which turn them into heights. `slideIn` receives the
 * list element when it is mounted.
 */
import type { VoteItemModel } from '#/models/vote'

import { rankVoteItems } from '../../candidate/ranking'
import type { VoteState } from '../../vote-state'
import { CARD_FRAME } from './card-frame'
import { slideIn } from './slide-in'
import { VoteCardColumnVertical } from './VoteCardColumnVertical'

interface PodiumProps {
  /** At most three. */
  readonly leaders: readonly VoteItemModel[]
  readonly status: VoteState
}

/** The first candidate is in the middle. Two candidates stand face to face, and equal votes at the same height. */
export function Podium({ leaders, status }: PodiumProps) {
  if (leaders.length === 0) return <p className="py-24 text-center text-grey-700">No vote items available</p>
  const isDuel = leaders.length === 2
  // Must hold one rank for each leader in the same order, because the columns look it up by index.
  const ranks = rankVoteItems(leaders)
  const columns = leaders.map((item, index) => (
    <VoteCardColumnVertical key={item.id} item={item} rank={ranks[index]!} status={status} />
  ))
  // Three leaders stand as second, first, third. With a single leader, `second` and `third` are
  // undefined and render nothing.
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
