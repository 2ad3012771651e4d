import type { InfiniteData, UseInfiniteQueryResult } from '@tanstack/react-query'
import { Fragment, useLayoutEffect, useRef, useState, type Key, type ReactNode } from 'react'
import { Virtualizer, type VirtualizerHandle } from 'virtua'

import { useTexts } from '#/l10n'

import { SnackbarUtil } from '../feedback/SnackbarUtil'
import { EmptyView } from './EmptyView'
import { ListFooter } from './ListFooter'
import { PullToRefresh } from './PullToRefresh'

interface PagedListProps<Row> {
  /** The result of `useInfiniteQuery`. Each page is a list of rows. */
  readonly query: UseInfiniteQueryResult<InfiniteData<readonly Row[]>>
  readonly keyOf: (row: Row) => Key
  readonly children: (row: Row, index: number, rows: readonly Row[]) => ReactNode
  /** Sorts or filters the loaded rows. */
  readonly arrange?: (rows: readonly Row[]) => readonly Row[]
  /** Scrolls with the rows. Stays mounted while they load, so that a search field keeps its text. */
  readonly header?: ReactNode
  readonly empty?: ReactNode
  /** Replaces the default error message if the first page could not be loaded. */
  readonly failed?: string
  /** A `RowsSkeleton`, unless the default of an avatar and two lines fits the rows. */
  readonly skeleton?: ReactNode
  /** A button loads more rows, scrolling does not. */
  readonly growsOnTap?: boolean
  /** Refetches the data of the header when the user refreshes the rows. */
  readonly onRefresh?: () => Promise<unknown>
  readonly className?: string
}

/** Measures the element that gets the ref. */
function useHeight() {
  const [height, setHeight] = useState(0)
  const element = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const observer = new ResizeObserver(() => setHeight(element.current?.offsetHeight ?? 0))
    observer.observe(element.current!)
    return () => observer.disconnect()
  }, [])
  return [height, element] as const
}

/** Used by all lists that are fetched in pages. Only the rows near the screen are mounted. */
export function PagedList<Row extends {}>({
  query,
  keyOf,
  children,
  arrange = (rows) => rows,
  header,
  empty = <EmptyView />,
  failed,
  skeleton,
  growsOnTap,
  onRefresh,
  className = '',
}: PagedListProps<Row>) {
  const t = useTexts()
  const scroller = useRef<HTMLDivElement>(null)
  const rows = arrange(query.data?.pages.flat() ?? [])
  const list = useRef<VirtualizerHandle>(null)
  const keys = useRef<readonly Key[]>([])
  const [above, head] = useHeight()
  // Keeps the top row at its position on the screen when rows above it are inserted or removed.
  useLayoutEffect(() => {
    const before = keys.current
    keys.current = rows.map(keyOf)
    if (!list.current || list.current.scrollOffset <= above) return
    const { scrollOffset, viewportSize } = list.current
    // If the bottom row has kept its index, the rows were only sorted. Those below stay, because the user goes on there.
    const bottom = list.current.findItemIndex(scrollOffset + viewportSize)
    if (keys.current[bottom] === before[bottom]) return
    const top = list.current.findItemIndex(scrollOffset)
    const index = keys.current.indexOf(before[top]!)
    const past = scrollOffset - above - list.current.getItemOffset(top)
    if (index >= 0 && index !== top) list.current.scrollToIndex(index, { offset: past })
  })
  const refresh = async () => {
    const [{ isError }] = await Promise.all([query.refetch(), onRefresh?.()])
    if (isError && rows.length > 0) SnackbarUtil.showErrorSnackbar(t.errorOccurred)
  }
  return (
    <PullToRefresh ref={scroller} onRefresh={refresh} className={`[overflow-anchor:none] ${className}`}>
      {/* Not in the virtualizer, which would first give it the estimated height of a row and then shift all rows. */}
      <div ref={head} className="flow-root">
        {header}
      </div>
      <Virtualizer ref={list} scrollRef={scroller} startMargin={above} data={rows}>
        {(row, index) => <Fragment key={keyOf(row)}>{children(row, index, rows)}</Fragment>}
      </Virtualizer>
      {/* Not in the virtualizer either, which would estimate the height of the rows from that of the skeleton. */}
      <ListFooter
        isEmpty={rows.length === 0}
        query={query}
        empty={empty}
        failed={failed}
        skeleton={skeleton}
        growsOnTap={growsOnTap}
        scroller={scroller}
      />
    </PullToRefresh>
  )
}
