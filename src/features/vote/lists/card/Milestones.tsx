/*
 * Loads the milestones of one vote and draws each as a column that compares the top candidate's
 * total with its amount. The heights follow the order of the list, not the amounts: four
 * milestones get 0.25, 0.5, 0.75 and 1. Until the query has data, the frame is empty.
 */
import { useQuery } from '@tanstack/react-query'

import type { VoteItemModel } from '#/models/vote'

import { fetchVoteAchieveProvider } from '../../achieve/milestones'
import { CARD_FRAME } from './card-frame'
import { slideIn } from './slide-in'
import { VoteCardColumnAchieve } from './VoteCardColumnAchieve'

/** The milestones of an achievement vote, side by side. */
export function Milestones({ voteId, topItem }: { voteId: number; topItem: VoteItemModel }) {
  const { data: milestones = [] } = useQuery(fetchVoteAchieveProvider(voteId))
  return (
    <div className={`${CARD_FRAME} border-primary`}>
      <ol ref={slideIn} className="flex grow justify-between gap-8 overflow-x-auto px-36 pt-16 no-scrollbar">
        {milestones.map((milestone, index) => (
          <VoteCardColumnAchieve
            key={milestone.id}
            topItem={topItem}
            milestone={milestone}
            height={(index + 1) / milestones.length}
          />
        ))}
      </ol>
    </div>
  )
}
