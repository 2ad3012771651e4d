import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { useTexts } from '#/l10n'
import type { VotePortal } from '#/models/enumerations'
import type { VoteModel } from '#/models/vote'
import { goBack, usePageChrome } from '#/navigation'
import { EmptyView } from '#/ui/lists/EmptyView'
import { FailedView } from '#/ui/lists/FailedView'

import { asyncVoteDetailProvider, reloadVote } from './vote-detail'

interface VotePageProps {
  readonly voteId: number
  readonly portal: VotePortal
  /** Stands there while the vote is read. */
  readonly skeleton: ReactNode
  readonly children: (vote: VoteModel) => ReactNode
}

/** The page of a vote of any kind, whatever becomes of reading it. */
export function VotePage({ voteId, portal, skeleton, children }: VotePageProps) {
  const t = useTexts()
  usePageChrome({ showBottomNavigation: false, showPortal: false, showTopMenu: true, pageTitle: t.vote })
  const { data: vote, isFetching } = useQuery(asyncVoteDetailProvider(voteId, portal))
  if (vote) return children(vote)
  if (vote === null) return <EmptyView message={t.noSuchVote} action={{ label: t.back, onPressed: goBack }} />
  if (isFetching) return skeleton
  return <FailedView onRetry={() => void reloadVote(voteId, portal)} />
}
