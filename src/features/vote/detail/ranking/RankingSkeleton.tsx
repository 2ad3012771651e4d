import { useState } from 'react'

import type { VoteItemModel } from '#/models/vote'
import { ShimmerLoading, ShimmerOutline } from '#/ui/pictures/ShimmerLoading'

import { rankVoteItems } from '../../candidate/ranking'
import { cardShape } from './card-shape'
import { RankingRow } from './RankingRow'
import { SeenRows } from './row-motion'

/** As many as a phone shows below what the vote is about. */
const ROWS = 4
/** Shares are of all votes, and those are not known yet. Keeps the bar as high as with a number. */
const NO_SCORE = '\u00a0'

interface WaitingRankingProps {
  /** The first candidates, as far as they are known already. */
  readonly leaders?: readonly VoteItemModel[] | undefined
  readonly canVote?: boolean
}

/** The outline of a ranking while it loads, with those who lead it: nobody need wait to vote for them. */
export function RankingSkeleton({ leaders = [], canVote = false }: WaitingRankingProps) {
  const [seen] = useState(() => new SeenRows())
  const ranks = rankVoteItems(leaders)
  return (
    <div className={`${cardShape} border-primary px-16 pt-24 pb-24`}>
      <ShimmerLoading className="mx-16 mb-24 h-48 rounded-24" />
      {leaders.slice(0, ROWS).map((item, place) => (
        <RankingRow
          key={item.id}
          item={item}
          rank={ranks[place]!}
          medal={Math.min(place, 3)}
          place={place}
          score={NO_SCORE}
          query=""
          canVote={canVote}
          seen={seen}
        />
      ))}
      <ShimmerOutline className="">
        {Array.from({ length: Math.max(0, ROWS - leaders.length) }, (_, row) => (
          <WaitingRow key={row} />
        ))}
      </ShimmerOutline>
    </div>
  )
}

const WaitingRow = () => (
  <div className="mb-16 flex h-57 items-center">
    <span className="mr-8 grid w-39 shrink-0 place-items-center">
      <ShimmerLoading className="size-20 rounded-8" />
    </span>
    <ShimmerLoading className="size-45 shrink-0 rounded-full" />
    <span className="mr-16 ml-8 grid grow gap-4">
      <ShimmerLoading className="h-17 w-120 rounded-4" />
      <ShimmerLoading className="h-20 rounded-full" />
    </span>
    <ShimmerLoading className="size-24 shrink-0 rounded-4" />
  </div>
)
