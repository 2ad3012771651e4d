import { useQuery } from '@tanstack/react-query'

import type { VoteModel, VotePortal } from '#/models/vote'
import { FailedView } from '#/ui/lists/FailedView'

import { useStillItems } from '../detail/ranking/still-ranking'
import { reloadVote } from '../detail/vote-detail'
import { asyncVoteItemListProvider } from '../detail/vote-items'
import { VotePage } from '../detail/VotePage'
import { AchieveSkeleton } from './AchieveSkeleton'
import { AchieveVote } from './AchieveVote'

interface VoteDetailAchievePageProps {
  readonly voteId: number
  readonly portal: VotePortal
}

/** A vote whose one candidate climbs from milestone to milestone. */
export const VoteDetailAchievePage = ({ voteId, portal }: VoteDetailAchievePageProps) => (
  <VotePage forGoals voteId={voteId} portal={portal} skeleton={<AchieveSkeleton />}>
    {(vote, isWhole) => <Climb vote={vote} isWhole={isWhole} portal={portal} />}
  </VotePage>
)

interface ClimbProps {
  readonly vote: VoteModel
  /** Until then its candidate is as the lists know them. */
  readonly isWhole: boolean
  readonly portal: VotePortal
}

/** There is nothing to see of such a vote without its candidate. */
function Climb({ vote, isWhole, portal }: ClimbProps) {
  const { data, isFetching } = useQuery({ ...asyncVoteItemListProvider(vote.id, portal), enabled: isWhole })
  const items = useStillItems(vote.id, portal) ?? data ?? vote.voteItem
  const candidate = items?.[0]
  if (candidate) return <AchieveVote vote={vote} candidate={candidate} portal={portal} />
  if (isFetching || !isWhole) return <AchieveSkeleton />
  return <FailedView onRetry={() => void reloadVote(vote.id, portal)} />
}
