import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { LoadingView } from '../loading/LoadingView'
import { EmptyView } from './EmptyView'
import { FailedPart, FailedView } from './FailedView'
import { PullToRefresh } from './PullToRefresh'

interface WholeListProps<Row> {
  readonly query: UseQueryResult<readonly Row[]>
  /** Which of the rows are shown. */
  readonly filter?: (row: Row) => boolean
  /** Draws a row as an `li`. */
  readonly children: (row: Row) => ReactNode
}

/** A list of few rows that comes in one piece. What was there stays when reading it anew fails. */
export function WholeList<Row>({ query, filter = () => true, children }: WholeListProps<Row>) {
  const { data, isError, isFetching, refetch } = query
  if (!data) return isFetching ? <LoadingView /> : <FailedView onRetry={() => void refetch()} />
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
      <ul className="grid gap-12 px-16 pt-8 pb-safe-24">{rows.map(children)}</ul>
    </PullToRefresh>
  )
}
