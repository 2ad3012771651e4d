/*
 * Decides what stands in the place of the ranking: a skeleton, an error with a retry, an empty
 * card or the full list. The order of the checks matters, since each one relies on those before
 * it.
 */
import { useQuery } from '@tanstack/react-query'
import type { RefObject } from 'react'

import { useTexts } from '#/l10n'
import type { VotePortal } from '#/models/vote'
import { EmptyView } from '#/ui/lists/EmptyView'
import { FailedView } from '#/ui/lists/FailedView'

import { useFrozenRanking } from '../../candidate/frozen-ranking'
import { asyncVoteItemListProvider } from '../../candidate/vote-items'
import type { VoteState } from '../../vote-state'
import { cardShape } from './card-shape'
import { RankingCard } from './RankingCard'
import { RankingSkeleton } from './RankingSkeleton'

interface RankingProps {
  readonly voteId: number
  readonly portal: VotePortal
  readonly state: VoteState
  readonly scroller: RefObject<HTMLElement | null>
}

/** Loads the candidates and handles all outcomes. */
export function Ranking({ voteId, portal, state, scroller }: RankingProps) {
  const t = useTexts()
  const { data, isFetching, refetch } = useQuery(asyncVoteItemListProvider(voteId, portal))
  // A frozen ranking wins over the query's data, so refetched totals stay hidden as long as there
  // is one.
  const candidates = useFrozenRanking(voteId, portal) ?? data
  // A partial list counts as not loaded. During a fetch its items become the skeleton's leaders;
  // without a fetch the error view replaces them.
  if (!candidates || candidates.isPartial) {
    if (isFetching) return <RankingSkeleton leaders={candidates?.items} canVote={state !== 'end'} />
    return <FailedView onRetry={() => void refetch()} />
  }
  // Partial lists are already handled, so no items here means that the vote really has no
  // candidates.
  if (candidates.items.length === 0) {
    return (
      <section className={`${cardShape} border-primary px-16 pt-24 pb-safe-24`}>
        <EmptyView message={t.noCandidates} />
      </section>
    )
  }
  return <RankingCard candidates={candidates} state={state} scroller={scroller} />
}
