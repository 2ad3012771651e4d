/*
 * Shows the running votes on the home as a carousel, with a skeleton of the same build. The votes
 * come from a query that also refetches by itself when the first of them ends, so the section
 * needs no timer of its own.
 */
import { useQuery } from '@tanstack/react-query'

import { refetchFailedQueries } from '#/backend/query-client'
import { useTexts } from '#/l10n'
import { useOnReturn } from '#/navigation'
import { ListSection } from '#/ui/lists/ListSection'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { asyncActiveFeaturedVotesProvider } from './featured-votes'
import { CARD_FRAME } from './HomeFeaturedVoteCard'
import { Dots, FeaturedPage, HomeFeaturedVoteCarousel } from './HomeFeaturedVoteCarousel'

export function FeaturedVotesSection() {
  const t = useTexts()
  const list = useQuery(asyncActiveFeaturedVotesProvider)
  // An explicit refetch ignores `staleTime`, so each return asks the server again, even within the
  // five seconds in which the data counts as fresh.
  useOnReturn(() => void list.refetch())
  return (
    <ListSection
      onRetry={() => void refetchFailedQueries()}
      title={t.currentVote}
      list={list}
      skeleton={<CardSkeleton />}
      nothing={t.noActiveVotes}
    >
      {(votes) => <HomeFeaturedVoteCarousel votes={votes} />}
    </ListSection>
  )
}

/**
 * Uses the side padding, `FeaturedPage` and `CARD_FRAME` of the real carousel, and `Dots` with a
 * count of 0 for their height alone. Different sizes here would make the page jump when the votes
 * arrive.
 */
const CardSkeleton = () => (
  <>
    <ul className="px-[9%]">
      <FeaturedPage>
        <div className={`${CARD_FRAME} items-center`}>
          <ShimmerLoading className="h-26 w-180 shrink-0 rounded-8" />
          <ShimmerLoading className="mt-8 h-18 w-160 shrink-0 rounded-4" />
          <ShimmerLoading className="mt-12 w-full grow rounded-16" />
          <span className="mt-12 flex gap-16">
            <ShimmerLoading className="h-32 w-120 rounded-16" />
            <ShimmerLoading className="h-32 w-120 rounded-16" />
          </span>
        </div>
      </FeaturedPage>
    </ul>
    <Dots count={0} currentIndex={0} />
  </>
)
