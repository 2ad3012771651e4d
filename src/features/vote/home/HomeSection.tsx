import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { refetchFailed } from '#/backend/query-client'
import { QuorviSectionHeader } from '#/ui/controls/SectionHeader'
import { FailedPart } from '#/ui/lists/FailedView'

interface HomeSectionProps<Row> {
  readonly title: string
  readonly list: UseQueryResult<readonly Row[]>
  /** The outline of what comes, as high as it will be. */
  readonly waiting: ReactNode
  /** Said when there is nothing to show. */
  readonly nothing: string
  readonly children: (rows: readonly Row[]) => ReactNode
}

/** A part of the home that loads and fails on its own. What it has shown stays meanwhile. */
export function HomeSection<Row>({ title, list, waiting, nothing, children }: HomeSectionProps<Row>) {
  const { data: rows, isFetching, isError } = list
  return (
    <section aria-label={title} className="mt-24">
      <div className="mb-12 px-16">
        <QuorviSectionHeader title={title} />
      </div>
      {rows && (rows.length > 0 ? children(rows) : <p className="px-16 text-grey-700">{nothing}</p>)}
      {!rows && isFetching && waiting}
      {isError && !isFetching && (
        <div className="px-16 py-12">
          <FailedPart onRetry={() => void refetchFailed()} />
        </div>
      )}
    </section>
  )
}
