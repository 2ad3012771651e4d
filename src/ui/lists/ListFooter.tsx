/*
 * Decides what stands below the rows of a paged list and fetches the next page when its end comes
 * near. The branches run from pending to errors, empty and finally the loading indicator, and
 * their order matters because several query flags can be true at once.
 */
import type { UseInfiniteQueryResult } from '@tanstack/react-query'
import { useEffect, useRef, type ReactNode, type RefObject } from 'react'

import { useTexts } from '#/l10n'

import { QuorviActionButton } from '../controls/ActionButton'
import { MediumPulseLoadingIndicator } from '../loading/PulseLoadingIndicator'
import { FailedPart, FailedView } from './FailedView'
import { RowsSkeleton } from './RowsSkeleton'

interface ListFooterProps {
  readonly query: UseInfiniteQueryResult
  readonly isEmpty: boolean
  readonly empty: ReactNode
  readonly failed: string | undefined
  readonly skeleton: ReactNode
  readonly growsOnTap: boolean | undefined
  readonly scroller: RefObject<HTMLElement | null>
}

const container = 'grid min-h-[60dvh] grid-cols-1'

/** The error is higher than the tapped button, so a part of it may be below the screen. */
const scrollIntoView = (element: HTMLElement | null) => element?.scrollIntoView({ block: 'nearest' })

/** Renders what follows the rows: a skeleton, a loading indicator, a button for more rows, an error or the empty view. */
export function ListFooter({ query, isEmpty, empty, failed, skeleton, growsOnTap, scroller }: ListFooterProps) {
  const t = useTexts()
  const { isPending, isError, isFetching, isFetchNextPageError, hasNextPage, fetchNextPage, refetch } = query
  // Waiting for isFetching keeps a new page from interfering with a running refetch. After a
  // failed page only the retry button continues, or the observer would repeat the request
  // endlessly.
  const fetchMore = !growsOnTap && hasNextPage && !isFetching && !isFetchNextPageError
  const element = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (!fetchMore || !element.current) return
    const observer = new IntersectionObserver(
      ([entry]) => {
        if (entry?.isIntersecting) void fetchNextPage()
      },
      { root: scroller.current, rootMargin: '600px' },
    )
    // Observing reports the current position at once. Each fetch turns fetchMore off and on again,
    // so a new observer checks again and short pages keep loading until the end is over 600px
    // away.
    observer.observe(element.current)
    return () => observer.disconnect()
  }, [fetchMore, fetchNextPage, scroller])

  if (isPending) return skeleton ?? <RowsSkeleton />
  // Comes before the general error check, because isError is true here too and the loaded rows
  // must stay.
  if (isFetchNextPageError) {
    return (
      <div ref={growsOnTap ? scrollIntoView : undefined} className="p-16">
        <FailedPart onRetry={() => void fetchNextPage()} />
      </div>
    )
  }
  if (isError && isEmpty)
    return (
      <div className={container}>
        <FailedView message={failed} onRetry={() => void refetch()} />
      </div>
    )
  // Rows can be empty while pages remain, for example if a filter removed them all. When scrolling
  // loads, the search then goes on instead of showing the empty view.
  if (isEmpty && (growsOnTap || !hasNextPage)) return <div className={container}>{empty}</div>
  if (growsOnTap && hasNextPage)
    return (
      <div className="grid place-items-center py-16">
        <QuorviActionButton
          variant="secondary"
          label={t.more}
          isLoading={isFetching}
          onPressed={() => void fetchNextPage()}
          className="min-w-120"
        />
      </div>
    )
  return (
    <div ref={element} className="grid min-h-24 place-items-center">
      {hasNextPage && <MediumPulseLoadingIndicator />}
    </div>
  )
}
