/*
 * Loads an achievement vote and then its candidate, and chooses what to show at each stage.
 * `VotePage` passes the vote to its child function, and `Climb` uses that vote's id to query the
 * candidates. Both stages use the same skeleton, so the wait looks like a single one.
 */
import { useQuery } from '@tanstack/react-query'

import type { VoteModel, VotePortal } from '#/models/vote'
import { FailedView } from '#/ui/lists/FailedView'

import { useFrozenRanking } from '../candidate/frozen-ranking'
import { asyncVoteItemListProvider } from '../candidate/vote-items'
import { VotePage } from '../detail/VotePage'
import { reloadVote } from '../vote-detail'
import { AchieveSkeleton } from './AchieveSkeleton'
import { AchieveVote } from './AchieveVote'

interface VoteDetailAchievePageProps {
  readonly voteId: number
  readonly portal: VotePortal
}

/** The page of an achievement vote: one candidate collects votes for milestones. */
export const VoteDetailAchievePage = ({ voteId, portal }: VoteDetailAchievePageProps) => (
  <VotePage forAchieveVotes voteId={voteId} portal={portal} skeleton={<AchieveSkeleton />}>
    {(vote) => <Climb vote={vote} portal={portal} />}
  </VotePage>
)

interface ClimbProps {
  readonly vote: VoteModel
  readonly portal: VotePortal
}

/** An achievement vote cannot be shown without its candidate. */
function Climb({ vote, portal }: ClimbProps) {
  const { data, isFetching } = useQuery(asyncVoteItemListProvider(vote.id, portal))
  // A frozen ranking takes precedence over the fetched list. Only the first item counts, and an
  // empty list gives undefined.
  const candidate = (useFrozenRanking(vote.id, portal) ?? data)?.items[0]
  // Checked before `isFetching`, so that a refetch in the background keeps the candidate on screen
  // instead of bringing back the skeleton.
  if (candidate) return <AchieveVote vote={vote} candidate={candidate} portal={portal} />
  // Once fetching has stopped, an empty list and a failed query both fall through to the view with
  // the retry button.
  if (isFetching) return <AchieveSkeleton />
  return <FailedView onRetry={() => void reloadVote(vote.id, portal)} />
}
