/*
 * Connects the loading of a vote with its layout: VotePage shows the skeleton and failures itself
 * and calls the function below only once it has a vote.
 */
import type { VotePortal } from '#/models/vote'

import { VoteDetail } from './VoteDetail'
import { VoteDetailSkeleton } from './VoteDetailSkeleton'
import { VotePage } from './VotePage'

interface VoteDetailPageProps {
  readonly voteId: number
  readonly portal: VotePortal
}

export const VoteDetailPage = ({ voteId, portal }: VoteDetailPageProps) => (
  <VotePage voteId={voteId} portal={portal} skeleton={<VoteDetailSkeleton />}>
    {(vote, isComplete) => <VoteDetail vote={vote} isComplete={isComplete} portal={portal} />}
  </VotePage>
)
