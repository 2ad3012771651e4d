import { useQuery } from '@tanstack/react-query'
import type { RefObject } from 'react'

import { useTexts } from '#/l10n'
import type { VotePortal } from '#/models/vote'
import { EmptyView } from '#/ui/lists/EmptyView'
import { FailedView } from '#/ui/lists/FailedView'

import { cardShape } from './card-shape'
import { RankingCard } from './RankingCard'
import { useStillItems } from './still-ranking'
import type { VoteState } from '../../vote-state'
import { asyncVoteItemListProvider } from '../vote-items'
import { WaitingRanking } from './WaitingRanking'

interface RankingProps {
  readonly voteId: number
  readonly portal: VotePortal
  readonly state: VoteState
  readonly scroller: RefObject<HTMLElement | null>
}

/** The ranking of a vote, whatever becomes of reading it. */
export function Ranking({ voteId, portal, state, scroller }: RankingProps) {
  const t = useTexts()
  const { data, isFetching, refetch } = useQuery(asyncVoteItemListProvider(voteId, portal))
  const items = useStillItems(voteId, portal) ?? data
  if (items?.length === 0) {
    return (
      <section className={`${cardShape} border-primary px-16 pt-24 pb-safe-24`}>
        <EmptyView message={t.noCandidates} />
      </section>
    )
  }
  if (items) return <RankingCard items={items} state={state} scroller={scroller} />
  if (isFetching) return <WaitingRanking />
  return <FailedView onRetry={() => void refetch()} />
}
