import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { ShimmerLoading } from '../pictures/ShimmerLoading'
import { EmptyView } from './EmptyView'
import { FailedPart, FailedView } from './FailedView'
import { PullToRefresh } from './PullToRefresh'
import { RowsSkeleton } from './RowsSkeleton'

interface WholeListProps<Row> {
  readonly query: UseQueryResult<readonly Row[]>
  /** Which of the rows are shown. */
  readonly filter?: (row: Row) => boolean
  /** Draws a row as an `li`. */
  readonly children: (row: Row) => ReactNode
  /** The outline of one row that is on its way. */
  readonly waiting?: ReactNode
}

const place = 'grid gap-12 px-16 pt-8'

/** A list of few rows that comes in one piece. What was there stays when reading it anew fails. */
export function UnpagedList<Row>({
  query,
  filter = () => true,
  children,
  waiting = <ShimmerLoading className="h-72 rounded-12" />,
}: WholeListProps<Row>) {
  const { data, isError, isFetching, refetch } = query
  if (!data) {
    if (isFetching) return <RowsSkeleton className={place}>{waiting}</RowsSkeleton>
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
      <ul className={`${place} pb-safe-24`}>{rows.map(children)}</ul>
    </PullToRefresh>
  )
}
