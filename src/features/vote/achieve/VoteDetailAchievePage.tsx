import { useQuery } from '@tanstack/react-query'

import { useTexts } from '#/l10n'
import type { VotePortal } from '#/models/enumerations'
import { usePageChrome } from '#/navigation'
import { FailedView } from '#/ui/lists/FailedView'

import { asyncVoteDetailProvider, reloadVote } from '../detail/vote-detail'
import { asyncVoteItemListProvider } from '../detail/vote-items'
import { AchieveSkeleton } from './AchieveSkeleton'
import { AchieveVote } from './AchieveVote'

interface VoteDetailAchievePageProps {
  readonly voteId: number
  readonly portal?: VotePortal
}

/** A vote whose one candidate climbs from milestone to milestone. */
export function VoteDetailAchievePage({ voteId, portal = 'vote' }: VoteDetailAchievePageProps) {
  const t = useTexts()
  usePageChrome({ showBottomNavigation: false, showPortal: false, showTopMenu: true, pageTitle: t.vote })
  const vote = useQuery(asyncVoteDetailProvider(voteId, portal))
  const items = useQuery(asyncVoteItemListProvider(voteId, portal))
  const candidate = items.data?.[0]
  if (vote.data && candidate) return <AchieveVote vote={vote.data} candidate={candidate} portal={portal} />
  if (vote.isFetching || items.isFetching) return <AchieveSkeleton />
  return <FailedView onRetry={() => void reloadVote(voteId, portal)} />
}
