import { infiniteQueryOptions, type InfiniteData, type QueryKey } from '@tanstack/react-query'

import { isJsonObject } from '#/core/json'

import { lastRow, parseRows, parseValidRows, type RawRows } from './parse-rows'
import { quoteFilterValue } from './postgrest-filter'
import { ALWAYS_STALE, queryClient } from './query-client'

/** A part of a list. It may hold fewer rows than were asked for although others follow. */
export interface Page<Row, Place = Cursor> {
  readonly rows: readonly Row[]
  /** Where the next page begins; null after the last one. */
  readonly next: Place | null
}

/** In which order a list comes. */
interface Order {
  /** Such as "created_at" or "name->>ko". Rows without a value stand at the end. */
  readonly column: string
  readonly ascending: boolean
  /** Parts rows that are equal in that column: "id" unless given. */
  readonly id?: string
  /** Unless given, in the same direction. */
  readonly idsAscending?: boolean
}

/** Where a row stands in the order of its list. */
export interface Cursor {
  readonly value: string | null
  readonly id: string
  /** How many rows came up to there. */
  readonly passed?: number
}

interface PageRequest {
  readonly order: Order
  /** The last row of the page before. */
  readonly after: Cursor | null
  readonly size: number
}

/** What is asked of a table, as far as a list goes on with it. */
export interface PageableQuery {
  or(condition: string): this
  order(column: string, options: { ascending: boolean; nullsFirst?: boolean }): this
  limit(count: number): this
  range(from: number, to: number): this
}

/** A longer text has no room in an address, which would name it twice. */
const MAX_VALUE_LENGTH = 200

/** The condition for all rows behind one. */
function afterCursor({ value, id }: Cursor, { column, ascending, id: key = 'id', idsAscending = ascending }: Order) {
  const rest = `${key}.${idsAscending ? 'gt' : 'lt'}.${quoteFilterValue(id)}`
  if (column === key) return rest
  if (value === null) return `and(${column}.is.null,${rest})`
  const text = quoteFilterValue(value)
  return `${column}.${ascending ? 'gt' : 'lt'}.${text},${column}.is.null,and(${column}.eq.${text},${rest})`
}

/**
 * Asks for one page of what is selected. It begins behind the last row seen, so that what comes or goes moves nothing;
 * behind a text that is too long to be named, rows are counted.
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

/** What came of `selectPage`. The list goes on behind rows that cannot be read; only a whole list of them has failed. */
export function parsePage<Json, Row>(
  rows: RawRows<Json>,
  { order, after, size }: PageRequest,
  read: (row: Json) => Row,
) {
  const passed = (after?.passed ?? 0) + size
  const next = rows.length < size ? null : { ...cursorOf(lastRow(rows), order), passed }
  return { rows: after || next ? parseValidRows(rows, read) : parseRows(rows, read), next } satisfies Page<Row>
}

/** For `select` of a list in pages: what its rows are. */
const rowsOf = <Row, Place, Start>({ pages, pageParams }: InfiniteData<Page<Row, Place>, Start>) => ({
  pageParams,
  pages: pages.map(({ rows }) => rows),
})

/** For `select` of a list in pages: what has been shown does not come again further down. */
export const withoutDuplicates =
  <Row>(idOf: (row: Row) => unknown) =>
  <Place, Start>(data: InfiniteData<Page<Row, Place>, Start>) => {
    const seen = new Set<unknown>()
    const isNew = (row: Row) => seen.size < seen.add(idOf(row)).size
    const { pages, pageParams } = rowsOf(data)
    return { pageParams, pages: pages.map((page) => page.filter(isNew)) }
  }

/** A list that comes in pages, for `PagedList`. */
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
  /** Read anew, a list begins with its first page: all that was scrolled through would be as many requests. */
  pages: 1,
})

/**
 * Reads anew all that a list holds, for somebody who is in the middle of it, and some pages `more` where much may have
 * come meanwhile. What was there stays when that fails.
 */
export function refetchAllPages<Row, Place>(list: ReturnType<typeof infiniteList<Row, Place>>, more = 0): void {
  const held = queryClient.getQueryData<InfiniteData<unknown>>(list.queryKey)?.pages.length ?? 1
  queryClient.fetchInfiniteQuery({ ...list, pages: held + more, staleTime: ALWAYS_STALE }).catch(() => undefined)
}
