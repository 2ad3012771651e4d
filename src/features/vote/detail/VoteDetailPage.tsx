import type { VotePortal } from '#/models/vote'

import { VoteDetail } from './VoteDetail'
import { VoteDetailSkeleton } from './VoteDetailSkeleton'
import { VotePage } from './VotePage'

interface VoteDetailPageProps {
  readonly voteId: number
  readonly portal: VotePortal
}

/** One vote: what it is about and how its candidates stand. */
export const VoteDetailPage = ({ voteId, portal }: VoteDetailPageProps) => (
  <VotePage voteId={voteId} portal={portal} skeleton={<VoteDetailSkeleton />}>
    {(vote, isWhole) => <VoteDetail vote={vote} isWhole={isWhole} portal={portal} />}
  </VotePage>
)
