import { useQuery } from '@tanstack/react-query'

import { useTexts } from '#/l10n'
import type { VotePortal } from '#/models/enumerations'
import { goBack, usePageChrome } from '#/navigation'
import { EmptyView } from '#/ui/lists/EmptyView'
import { FailedView } from '#/ui/lists/FailedView'

import { asyncVoteDetailProvider, reloadVote } from './vote-detail'
import { asyncVoteItemListProvider } from './vote-items'
import { VoteDetailSkeleton } from './VoteDetailSkeleton'
import { VoteDetail } from './VoteDetail'

interface VoteDetailPageProps {
  readonly voteId: number
  readonly portal?: VotePortal
}

/** One vote: what it is about and how its candidates stand. */
export function VoteDetailPage({ voteId, portal = 'vote' }: VoteDetailPageProps) {
  const t = useTexts()
  usePageChrome({ showBottomNavigation: false, showPortal: false, showTopMenu: true, pageTitle: t.vote })
  const { data: vote, isFetching } = useQuery(asyncVoteDetailProvider(voteId, portal))
  // Asks for the candidates together with the vote; who shows them watches them.
  useQuery({ ...asyncVoteItemListProvider(voteId, portal), notifyOnChangeProps: [] })
  if (vote) return <VoteDetail vote={vote} portal={portal} />
  if (vote === null) return <EmptyView message={t.noSuchVote} action={{ label: t.back, onPressed: goBack }} />
  if (isFetching) return <VoteDetailSkeleton />
  return <FailedView onRetry={() => void reloadVote(voteId, portal)} />
}
