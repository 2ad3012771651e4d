import type { InfiniteData, UseInfiniteQueryResult } from '@tanstack/react-query'
import { Fragment, useLayoutEffect, useRef, useState, type Key, type ReactNode } from 'react'
import { Virtualizer, type VirtualizerHandle } from 'virtua'

import { useTexts } from '#/l10n'

import { SnackbarUtil } from '../feedback/SnackbarUtil'
import { EmptyView } from './EmptyView'
import { ListFooter } from './ListFooter'
import { PullToRefresh } from './PullToRefresh'

interface PagedListProps<Row> {
  /** The answer of `useInfiniteQuery`, whose pages are lists of rows. */
  readonly query: UseInfiniteQueryResult<InfiniteData<readonly Row[]>>
  readonly keyOf: (row: Row) => Key
  readonly children: (row: Row, index: number, rows: readonly Row[]) => ReactNode
  /** Puts the rows that have come into another order, or leaves some out. */
  readonly arrange?: (rows: readonly Row[]) => readonly Row[]
  /** The row that the user has just moved to another place, in a new object each time. */
  readonly moved?: { readonly key: Key | undefined }
  /** Scrolls with the rows and stays while they are loaded, so that a search field keeps its text. */
  readonly header?: ReactNode
  readonly empty?: ReactNode
  /** Says that not even the first rows could be loaded, in place of the usual words. */
  readonly failed?: string
  /** `RowsSkeleton` in the shape of what comes, unless a face and two lines will do. */
  readonly waiting?: ReactNode
  /** More rows come by a button alone, not by scrolling. */
  readonly growsOnTap?: boolean
  /** Reads anew what the header shows, together with the rows. */
  readonly onRefresh?: () => Promise<unknown>
  readonly className?: string
}

/** How high the element is that takes the ref. */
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

/** Every list that comes in pages. Only the rows near the screen are mounted. */
export function PagedList<Row extends {}>({
  query,
  keyOf,
  children,
  arrange = (rows) => rows,
  moved,
  header,
  empty = <EmptyView />,
  failed,
  waiting,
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
  const lastMoved = useRef(moved)
  // Keeps a row in its place on the screen when others change: the one at the top if rows are inserted above it, and the
  // one at the bottom if the user has moved a row, because the next tap often goes between the two.
  useLayoutEffect(() => {
    const before = keys.current
    keys.current = rows.map(keyOf)
    const movedFrom = moved === lastMoved.current ? -1 : before.indexOf(moved!.key!)
    lastMoved.current = moved
    if (!list.current) return
    const { scrollOffset, viewportSize } = list.current
    const isMoved = movedFrom >= 0
    if (!isMoved && scrollOffset <= above) return
    const kept = list.current.findItemIndex(isMoved ? scrollOffset + viewportSize : scrollOffset)
    const index = keys.current.indexOf(before[kept]!)
    const past = scrollOffset - above - list.current.getItemOffset(kept)
    if (isMoved ? index === kept : index > kept) list.current.scrollToIndex(index, { offset: past })
  })
  const refresh = async () => {
    const [{ isError }] = await Promise.all([query.refetch(), onRefresh?.()])
    if (isError && rows.length > 0) SnackbarUtil.showErrorSnackbar(t.errorOccurred)
  }
  return (
    <PullToRefresh ref={scroller} onRefresh={refresh} className={`[overflow-anchor:none] ${className}`}>
      {/* Not among the rows: it would have the height of an unknown row at first, and all below it would jump. */}
      <div ref={head} className="flow-root">
        {header}
      </div>
      <Virtualizer ref={list} scrollRef={scroller} startMargin={above} data={rows}>
        {(row, place) => <Fragment key={keyOf(row)}>{children(row, place, rows)}</Fragment>}
      </Virtualizer>
      {/* No row of its own: the height of a page that waits would be taken for that of the rows. */}
      <ListFooter
        isEmpty={rows.length === 0}
        query={query}
        empty={empty}
        failed={failed}
        waiting={waiting}
        growsOnTap={growsOnTap}
        scroller={scroller}
      />
    </PullToRefresh>
  )
}
