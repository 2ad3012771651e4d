/*
 * Turns one query result into a whole list screen. Without data it shows a skeleton during a fetch
 * and a retry view otherwise. With data, the filtered rows stand inside a pull-to-refresh, which
 * calls the same `refetch` as the retry buttons.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { ShimmerLoading } from '../pictures/ShimmerLoading'
import { EmptyView } from './EmptyView'
import { FailedPart, FailedView } from './FailedView'
import { PullToRefresh } from './PullToRefresh'
import { RowsSkeleton } from './RowsSkeleton'

interface UnpagedListProps<Row> {
  readonly query: UseQueryResult<readonly Row[]>
  readonly filter?: (row: Row) => boolean
  /** Must render an `li`. */
  readonly children: (row: Row) => ReactNode
  /** For one row. */
  readonly skeleton?: ReactNode
}

/**
 * Shared by the skeleton and the loaded list, so that rows appear where their placeholders were.
 */
const layout = 'grid gap-12 px-16 pt-8'

/** For short lists that are fetched at once. Keeps its rows if a refetch fails. */
export function UnpagedList<Row>({
  query,
  filter = () => true,
  children,
  skeleton = <ShimmerLoading className="h-72 rounded-12" />,
}: UnpagedListProps<Row>) {
  const { data, isError, isFetching, refetch } = query
  // Asks for data before errors, so a failed refetch doesn't hide older rows. An empty array is
  // truthy and goes on to the empty view.
  if (!data) {
    if (isFetching) return <RowsSkeleton className={layout}>{skeleton}</RowsSkeleton>
    return <FailedView onRetry={() => void refetch()} />
  }
  const rows = data.filter(filter)
  return (
    <PullToRefresh onRefresh={refetch}>
      {isError && !isFetching && (
        <div className="px-16 pt-8">
          <FailedPart onRetry={() => void refetch()} />
        </div>
      )}
      {rows.length === 0 && (
        <div className="grid min-h-[60dvh]">
          <EmptyView />
        </div>
      )}
      <ul className={`${layout} pb-safe-24`}>{rows.map(children)}</ul>
    </PullToRefresh>
  )
}
