/*
 * Renders the first three candidates with the rows of the full ranking, but without the search,
 * the virtual list and the candy icon for voting.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import type { VotePortal } from '#/models/vote'

import { rankVoteItems } from '../../candidate/ranking'
import { asyncVoteItemListProvider } from '../../candidate/vote-items'
import type { VoteState } from '../../vote-state'
import { RankingRow } from './RankingRow'
import { SeenRows } from './row-motion'
import { useScores } from './use-scores'

interface TopThreeProps {
  readonly voteId: number
  readonly portal: VotePortal
  readonly state: VoteState
}

/** For the image of a vote that users save or share. */
export function TopThree({ voteId, portal, state }: TopThreeProps) {
  // Has no loading or error view: without data the list is empty, and the component renders
  // nothing.
  const { items, totalVotes } = useQuery(asyncVoteItemListProvider(voteId, portal)).data ?? { items: [], totalVotes: 0 }
  // Must stay the same object across renders, because the rows compare their new values with those
  // stored in it.
  const [seen] = useState(() => new SeenRows())
  // Tied candidates share a rank but not a medal: totals of 500, 300 and 300 give the ranks 1, 2,
  // 2 and the medals 0, 1, 2.
  const ranks = rankVoteItems(items)
  const scoreOf = useScores(totalVotes, state)
  if (items.length === 0) return null
  return (
    <div className="m-16 w-361 rounded-40 border border-primary px-16 pt-16">
      {items.slice(0, 3).map((item, index) => (
        <RankingRow
          key={item.id}
          item={item}
          rank={ranks[index]!}
          medal={index}
          position={index}
          score={scoreOf(item)}
          query=""
          canVote={false}
          seen={seen}
        />
      ))}
    </div>
  )
}
