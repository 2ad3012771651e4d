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
  /** What kind of votes the page is made for. */
  readonly forGoals?: boolean
  /** Stands there while the vote is read. */
  readonly skeleton: ReactNode
  /** Shows the vote; until it `isWhole`, what the home and the lists know of it. */
  readonly children: (vote: VoteModel, isWhole: boolean) => ReactNode
}

/** The page of a vote of any kind, whatever becomes of reading it. One that a link has opened may be of the other kind. */
export function VotePage({ voteId, portal, forGoals = false, skeleton, children }: VotePageProps) {
  const t = useTexts()
  const {
    data: vote,
    isFetching,
    isPlaceholderData,
  } = useQuery({
    ...asyncVoteDetailProvider(voteId, portal),
    placeholderData: () => listedVote(voteId) ?? featuredVote(voteId),
  })
  // Asked for at the same time, and anew by whoever comes back. Only what shows the candidates is drawn again for them.
  useQuery({ ...asyncVoteItemListProvider(voteId, portal), refetchOnMount: 'always', notifyOnChangeProps: [] })
  if (vote && isAchieveVote(vote) !== forGoals) {
    const { component, args } = pageOfVote(vote, portal)
    return <LazyComponent component={component} args={args} />
  }
  if (vote) return children(vote, !isPlaceholderData)
  if (vote === null) return <EmptyView message={t.noSuchVote} action={{ label: t.back, onPressed: goBack }} />
  if (isFetching) return skeleton
  return <FailedView onRetry={() => void reloadVote(voteId, portal)} />
}
