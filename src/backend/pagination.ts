// Cursor (keyset) pagination with PostgREST, for `useInfiniteQuery`.
import { infiniteQueryOptions, type InfiniteData, type QueryKey } from '@tanstack/react-query'

import { isJsonObject } from '#/core/json'

import { lastRow, parseValidRows, type RawRows } from './parse-rows'
import { quoteFilterValue } from './postgrest-filter'
import { ALWAYS_STALE, queryClient } from './query-client'

/** It may have fewer rows than requested although more pages follow. */
export interface Page<Row, Place = Cursor> {
  readonly rows: readonly Row[]
  /** The cursor of the next page. Null on the last one. */
  readonly next: Place | null
}

interface Order {
  /** Such as "created_at" or "name->>ko". Rows without a value come last. */
  readonly column: string
  readonly ascending: boolean
  /** The tie-breaker, a unique column. "id" by default. */
  readonly id?: string
  /** By default the direction of `ascending`. */
  readonly idsAscending?: boolean
}

/** Identifies a row by the values that its list is sorted by. */
export interface Cursor {
  readonly value: string | null
  readonly id: string
  /** The number of rows up to and including this one. */
  readonly passed?: number
}

interface PageRequest {
  readonly order: Order
  /** The last row of the page before. */
  readonly after: Cursor | null
  readonly size: number
}

/** The methods of a PostgREST query that `selectPage` needs. */
export interface PageableQuery {
  or(condition: string): this
  order(column: string, options: { ascending: boolean; nullsFirst?: boolean }): this
  limit(count: number): this
  range(from: number, to: number): this
}

/** In characters. The URL contains the value twice, and its length is limited. */
const MAX_VALUE_LENGTH = 200

/** Returns the PostgREST filter for all rows after the cursor. */
function afterCursor({ value, id }: Cursor, { column, ascending, id: key = 'id', idsAscending = ascending }: Order) {
  const rest = `${key}.${idsAscending ? 'gt' : 'lt'}.${quoteFilterValue(id)}`
  if (column === key) return rest
  if (value === null) return `and(${column}.is.null,${rest})`
  const text = quoteFilterValue(value)
  return `${column}.${ascending ? 'gt' : 'lt'}.${text},${column}.is.null,and(${column}.eq.${text},${rest})`
}

/**
 * Limits a query to one page. It starts after the cursor, so that inserted or deleted rows shift nothing. If the cursor's
 * value is too long for the URL, it falls back to an offset.
 */
export function selectPage<Query extends PageableQuery>(selected: Query, { order, after, size }: PageRequest): Query {
  const { column, ascending, id = 'id', idsAscending = ascending } = order
  const sorted = selected.order(column, { ascending, nullsFirst: false }).order(id, { ascending: idsAscending })
  if (!after) return sorted.limit(size)
  const { value, passed = 0 } = after
  if ((value?.length ?? 0) > MAX_VALUE_LENGTH) return sorted.range(passed, passed + size - 1)
  return sorted.or(afterCursor(after, order)).limit(size)
}

const textOf = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean' ? String(value) : null

export function cursorOf(row: unknown, { column, id = 'id' }: Order): Cursor {
  const cells = isJsonObject(row) ? row : {}
  const [name = '', key] = column.split('->>')
  const cell = cells[name]
  const value = key === undefined ? cell : isJsonObject(cell) ? cell[key] : null
  return { value: textOf(value), id: textOf(cells[id]) ?? '' }
}

/**
 * Parses the response of `selectPage`. Invalid rows are reported and skipped, and the next page starts after them. Where
 * other users write the rows, an error would let one invalid row block the list for every reader.
 */
export function parsePage<Json, Row>(
  rows: RawRows<Json>,
  { order, after, size }: PageRequest,
  read: (row: Json) => Row,
) {
  const passed = (after?.passed ?? 0) + size
  const next = rows.length < size ? null : { ...cursorOf(lastRow(rows), order), passed }
  return { rows: parseValidRows(rows, read), next } satisfies Page<Row>
}

/** For `select` of an `infiniteList`: pages as plain lists of rows. */
const rowsOf = <Row, Place, Start>({ pages, pageParams }: InfiniteData<Page<Row, Place>, Start>) => ({
  pageParams,
  pages: pages.map(({ rows }) => rows),
})

/** For `select` of an `infiniteList`: skips rows that an earlier page has too. */
export const withoutDuplicates =
  <Row>(idOf: (row: Row) => unknown) =>
  <Place, Start>(data: InfiniteData<Page<Row, Place>, Start>) => {
    const seen = new Set<unknown>()
    const isNew = (row: Row) => seen.size < seen.add(idOf(row)).size
    const { pages, pageParams } = rowsOf(data)
    return { pageParams, pages: pages.map((page) => page.filter(isNew)) }
  }

/** Query options of a paginated list, for `PagedList`. */
export const infiniteList = <Row, Place = Cursor>(
  queryKey: QueryKey,
  fetchPage: (after: Place | null) => Page<Row, Place> | Promise<Page<Row, Place>>,
) => ({
  ...infiniteQueryOptions({
    queryKey,
    queryFn: ({ pageParam }) => fetchPage(pageParam as Place | null),
    initialPageParam: null as Place | null,
    getNextPageParam: ({ next }) => next,
    select: rowsOf<Row, Place, Place | null>,
  }),
  /** A refetch loads the first page only. All pages that the user has scrolled through would be as many requests. */
  pages: 1,
})

/**
 * How many pages at the end of a list the user has not scrolled to. The key is the list's `pageParams`: fetching the next
 * page creates another array, and then the user has seen them all.
 */
const unseenPages = new WeakMap<readonly unknown[], number>()

/**
 * Refetches all pages that the user has scrolled to, and as many `more` as new rows may have pushed them down. If that
 * fails, the list stays as it is.
 */
export function refetchAllPages<Row, Place>(
  list: Omit<ReturnType<typeof infiniteList<Row, Place>>, 'select'>,
  more = 0,
): void {
  const pageParams = () => queryClient.getQueryData<InfiniteData<unknown>>(list.queryKey)?.pageParams ?? [null]
  const before = pageParams()
  const seen = before.length - (unseenPages.get(before) ?? 0)
  queryClient.fetchInfiniteQuery({ ...list, pages: seen + more, staleTime: ALWAYS_STALE }).then(
    () => unseenPages.set(pageParams(), Math.max(0, pageParams().length - seen)),
    () => undefined,
  )
}
