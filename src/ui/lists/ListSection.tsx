import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { QuorviSectionHeader } from '../controls/SectionHeader'
import { FailedPart } from './FailedView'

interface ListSectionProps<Row> {
  readonly title: string
  readonly list: UseQueryResult<readonly Row[]>
  /** As high as the rows. */
  readonly skeleton: ReactNode
  /** The text shown if there are no rows. */
  readonly nothing: string
  readonly onRetry: () => void
  readonly children: (rows: readonly Row[]) => ReactNode
}

/** A section of a page that loads and fails independently. It keeps its rows during a refetch. */
export function ListSection<Row>({ title, list, skeleton, nothing, onRetry, children }: ListSectionProps<Row>) {
  const { data: rows, isFetching, isError } = list
  return (
    <section aria-label={title} className="mt-24">
      <div className="mb-12 px-16">
        <QuorviSectionHeader title={title} />
      </div>
      {rows && (rows.length > 0 ? children(rows) : <p className="px-16 text-grey-700">{nothing}</p>)}
      {!rows && isFetching && skeleton}
      {isError && !isFetching && (
        <div className="px-16 py-12">
          <FailedPart onRetry={onRetry} />
        </div>
      )}
    </section>
  )
}
