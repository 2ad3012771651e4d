/*
 * Shows the votes of one area and status as a vertical pager that loads further pages as the user
 * nears the end. The scroll offset sets `position`, and this index decides which cards are
 * mounted, when the next page is fetched and which vote is refreshed on return. Loading, failure
 * and emptiness of the first page replace the whole list, while a failed later page only adds a
 * retry row below it.
 */
import { useInfiniteQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'

import { refetchAllPages } from '#/backend/pagination'
import { useTexts } from '#/l10n'
import type { VoteStatus } from '#/models/vote'
import { useOnReturn } from '#/navigation'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { FailedView } from '#/ui/lists/FailedView'
import { PullToRefresh } from '#/ui/lists/PullToRefresh'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { voteStateOf } from '../vote-state'
import { VoteCardSkeleton, type VoteCardStatus } from './card/VoteCardSkeleton'
import { VoteInfoCard } from './card/VoteInfoCard'
import { asyncVoteListProvider, refreshVote } from './vote-list'
import { VoteNoItem } from './VoteNoItem'

/** Fetches the next page when the user is this many cards from the end. */
const PREFETCH_DISTANCE = 3

/**
 * A status without an entry, such as "active" or "debug", gets the "ongoing" skeleton.
 */
const skeletonStatus: Partial<Record<VoteStatus, VoteCardStatus>> = { end: 'ended', upcoming: 'upcoming' }

/** Shows one card a screen. */
export function VoteList({ area, status }: { area: string; status: VoteStatus }) {
  const t = useTexts()
  const provider = asyncVoteListProvider(status, area)
  const list = useInfiniteQuery(provider)
  const { data, isPending, isFetching, isFetchingNextPage, isFetchNextPageError, hasNextPage, fetchNextPage } = list
  // Index of the card on screen, rounded from the scroll offset: 1250 px at a height of 600 px
  // gives 2.08, so card 2.
  const [position, setPosition] = useState(0)
  const [firstPage = [], ...otherPages] = data?.pages ?? []
  // A refetch at the top drops all pages but the first. Doing so at once keeps the list from shrinking while the user
  // scrolls.
  const votes = list.isRefetching && position < firstPage.length ? firstPage : [firstPage, ...otherPages].flat()

  // With 10 votes loaded, the next page is due from position 7 on. Waiting for `isFetching` keeps
  // this request from colliding with a refetch. Without the check for a failed page, the effect
  // would repeat the request after each failure; the retry button does it instead.
  const needsMore = hasNextPage && !isFetching && !isFetchNextPageError && position >= votes.length - PREFETCH_DISTANCE
  useEffect(() => {
    if (needsMore) void fetchNextPage()
  }, [needsMore, fetchNextPage])

  const shown = votes[position]
  // A vote that has left the status of this list makes the whole list stale. Otherwise a refresh
  // of the visible vote is enough, and only if it is running.
  useOnReturn(() => {
    // Admins' list "debug" has votes in any state.
    if (status !== 'debug' && votes.some((vote) => voteStateOf(vote) !== status)) refetchAllPages(provider)
    else if (shown && voteStateOf(shown) === 'active') void refreshVote(shown.id)
  })

  // `refetch` reports a failure in its result instead of throwing. The votes loaded before stay on
  // screen, so a snackbar is enough.
  async function refresh() {
    const { isError } = await list.refetch()
    if (isError) SnackbarUtil.showErrorSnackbar(t.errorOccurred)
  }

  if (isPending) {
    return (
      <div className="min-h-0 grow overflow-hidden">
        <VoteCardSkeleton fills status={skeletonStatus[status] ?? 'ongoing'} />
      </div>
    )
  }
  // With data, the list is really empty; without data, the first load has failed.
  if (votes.length === 0) {
    return (
      <div className="min-h-0 grow">
        {data ? <VoteNoItem status={status} /> : <FailedView onRetry={() => void list.refetch()} />}
      </div>
    )
  }
  // Each vote keeps a list item of full height, even without a card in it, because the offset
  // could not be turned into an index otherwise. At position 4, cards 3, 4 and 5 are mounted.
  return (
    <>
      <div className="relative min-h-0 grow">
        <PullToRefresh
          onRefresh={refresh}
          onScroll={({ currentTarget: { scrollTop, clientHeight } }) => {
            // A hidden page has no height, so its scroll events mean nothing.
            if (clientHeight > 0) setPosition(Math.round(scrollTop / clientHeight))
          }}
          className="snap-y snap-mandatory [container-type:size] no-scrollbar"
        >
          <ul>
            {votes.map((vote, index) => (
              <li key={vote.id} className="h-[100cqh] snap-start snap-always no-scrollbar">
                {Math.abs(index - position) <= 1 && <VoteInfoCard fills vote={vote} />}
              </li>
            ))}
          </ul>
        </PullToRefresh>
        {isFetchingNextPage && (
          <div className="pointer-events-none absolute inset-x-0 bottom-4 grid position-items-center">
            <SmallPulseLoadingIndicator />
          </div>
        )}
      </div>
      {isFetchNextPageError && (
        <div className="flex min-h-40 shrink-0 items-center px-16">
          <p className="grow text-grey-700">{t.loadFailed}</p>
          <button
            type="button"
            onClick={() => void fetchNextPage()}
            className="tap-44 px-8 py-4 font-bold text-accessible-primary"
          >
            {t.retry}
          </button>
        </div>
      )}
    </>
  )
}
