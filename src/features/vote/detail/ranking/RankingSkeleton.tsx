import { useState } from 'react'

import type { VoteItemModel } from '#/models/vote'
import { ShimmerLoading, ShimmerOutline } from '#/ui/pictures/ShimmerLoading'

import { rankVoteItems } from '../../candidate/ranking'
import { cardShape } from './card-shape'
import { RankingRow } from './RankingRow'
import { SeenRows } from './row-motion'

/** As many as fit on a phone below the header. */
const ROWS = 4
/** The share needs the total of all votes, which is still loading. The space keeps the height of the bar. */
const NO_SCORE = '\u00a0'

interface RankingSkeletonProps {
  /** The first candidates, if a list has cached them. */
  readonly leaders?: readonly VoteItemModel[] | undefined
  readonly canVote?: boolean
}

/** The cached leaders are real rows, so that users can vote for them while the rest loads. */
export function RankingSkeleton({ leaders = [], canVote = false }: RankingSkeletonProps) {
  const [seen] = useState(() => new SeenRows())
  const ranks = rankVoteItems(leaders)
  return (
    <div className={`${cardShape} border-primary px-16 pt-24 pb-24`}>
      <ShimmerLoading className="mx-16 mb-24 h-48 rounded-24" />
      {leaders.slice(0, ROWS).map((item, position) => (
        <RankingRow
          key={item.id}
          item={item}
          rank={ranks[position]!}
          medal={Math.min(position, 3)}
          position={position}
          score={NO_SCORE}
          query=""
          canVote={canVote}
          seen={seen}
        />
      ))}
      <ShimmerOutline className="">
        {Array.from({ length: Math.max(0, ROWS - leaders.length) }, (_, row) => (
          <RowSkeleton key={row} />
        ))}
      </ShimmerOutline>
    </div>
  )
}

const RowSkeleton = () => (
  <div className="mb-16 flex h-57 items-center">
    <span className="mr-8 grid w-39 shrink-0 position-items-center">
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
