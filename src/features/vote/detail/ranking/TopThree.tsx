import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import type { VotePortal } from '#/models/vote'

import { rankVoteItems } from './ranking'
import { RankingRow } from './RankingRow'
import { SeenRows } from './row-motion'
import { useScores } from './use-scores'
import type { VoteState } from '../../vote-state'
import { asyncVoteItemListProvider } from '../vote-items'

interface TopThreeProps {
  readonly voteId: number
  readonly portal: VotePortal
  readonly state: VoteState
}

/** The first three of a vote, for a picture of it. */
export function TopThree({ voteId, portal, state }: TopThreeProps) {
  const { data: items = [] } = useQuery(asyncVoteItemListProvider(voteId, portal))
  const [seen] = useState(() => new SeenRows())
  const ranks = rankVoteItems(items)
  const scoreOf = useScores(items, state)
  if (items.length === 0) return null
  return (
    <div className="m-16 w-361 rounded-40 border border-primary px-16 pt-16">
      {items.slice(0, 3).map((item, index) => (
        <RankingRow
          key={item.id}
          item={item}
          rank={ranks[index]!}
          medal={index}
          place={index}
          score={scoreOf(item)}
          query=""
          canVote={false}
          seen={seen}
        />
      ))}
    </div>
  )
}
