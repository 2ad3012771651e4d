import type { InfiniteData } from '@tanstack/react-query'

/** A part of a list. It may hold fewer rows than were asked for although others follow. */
export interface Page<Row, Place> {
  readonly rows: readonly Row[]
  /** Where the next page begins; null after the last one. */
  readonly next: Place | null
}

/** For `select` of a list in pages: what its rows are. */
export const rowsOf = <Row, Place, Start>({ pages, pageParams }: InfiniteData<Page<Row, Place>, Start>) => ({
  pageParams,
  pages: pages.map(({ rows }) => rows),
})
