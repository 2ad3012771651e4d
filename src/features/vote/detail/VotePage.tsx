import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { useTexts } from '#/l10n'
import type { VoteModel, VotePortal } from '#/models/vote'
import { goBack, LazyComponent } from '#/navigation'
import { EmptyView } from '#/ui/lists/EmptyView'
import { FailedView } from '#/ui/lists/FailedView'

import { asyncVoteItemListProvider } from '../candidate/vote-items'
import { featuredVote } from '../home/featured/featured-votes'
import { listedVote } from '../lists/vote-list'
import { isAchieveVote, pageOfVote } from '../open-vote'
import { asyncVoteDetailProvider, reloadVote } from '../vote-detail'

interface VotePageProps {
  readonly voteId: number
  readonly portal: VotePortal
  /** Whether the page is for achievement votes. */
  readonly forAchieveVotes?: boolean
  readonly skeleton: ReactNode
  /** Renders the vote. Until `isComplete` it has the data of the home and the lists only. */
  readonly children: (vote: VoteModel, isComplete: boolean) => ReactNode
}

/** Loads a vote and handles all outcomes. A deep link may name a vote of the other kind: then the right page is shown. */
export function VotePage({ voteId, portal, forAchieveVotes = false, skeleton, children }: VotePageProps) {
  const t = useTexts()
  const {
    data: vote,
    isFetching,
    isPlaceholderData,
  } = useQuery({
    ...asyncVoteDetailProvider(voteId, portal),
    placeholderData: () => listedVote(voteId) ?? featuredVote(voteId),
  })
  // Starts the request for the candidates in parallel. This component does not re-render for its result.
  useQuery({ ...asyncVoteItemListProvider(voteId, portal), refetchOnMount: 'always', notifyOnChangeProps: [] })
  if (vote && isAchieveVote(vote) !== forAchieveVotes) {
    const { component, args } = pageOfVote(vote, portal)
    return <LazyComponent component={component} args={args} />
  }
  if (vote) return children(vote, !isPlaceholderData)
  if (vote === null) return <EmptyView message={t.noSuchVote} action={{ label: t.back, onPressed: goBack }} />
  if (isFetching) return skeleton
  return <FailedView onRetry={() => void reloadVote(voteId, portal)} />
}
