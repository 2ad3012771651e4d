import type { PostgrestClient, PostgrestSingleResponse } from '@supabase/postgrest-js'
import { infiniteQueryOptions, type InfiniteData, type QueryKey } from '@tanstack/react-query'

import { query, queryClient } from '#/backend'
import { literal } from '#/backend/filter-text'

import { fetchBlockedUsers } from './blocked-users'

/** The keys of all lists of posts and comments begin so. */
export const LISTS = 'communityLists'

const SIZE = 10

type Row = Readonly<Record<string, unknown>>

/** What is asked of a table, as far as a list goes on with it. */
interface Rows extends PromiseLike<PostgrestSingleResponse<unknown[]>> {
  or(condition: string): Rows
  order(column: string, options: { ascending: boolean }): Rows
  limit(count: number): Rows
}

/** Where a row stands in the order of its list. */
interface Place {
  readonly value: string
  readonly id: string
}

/** Items with the place from which the next ones follow, which stays when items are taken out. */
interface Page<Item> {
  readonly items: readonly Item[]
  readonly last: Place | undefined
}
export type Pages<Item> = InfiniteData<Page<Item>, Place | undefined>

interface List<Item> {
  readonly queryKey: QueryKey
  /** Which rows, in no order yet. `blocked` is whom the reader has blocked, for `not.in`. */
  readonly select: (db: PostgrestClient, blocked: string) => Rows
  /** The newest first, or titles from A to Z. */
  readonly orderedBy: 'created_at' | 'title'
  /** Parts rows that are equal in their order. */
  readonly id: string
  /** Makes the items out of the rows of a page. */
  readonly read: (rows: readonly Row[]) => readonly Item[] | Promise<readonly Item[]>
}

/** A list for `PagedList`. A page begins after the last row seen, so that what comes or goes moves nothing. */
export function inPages<Item>({ queryKey, select, orderedBy, id, read }: List<Item>) {
  const ascending = orderedBy === 'title'
  const placeOf = (row: Row) => ({ value: String(row[orderedBy]), id: String(row[id]) })
  const following = (last: Place) => {
    const [beyond, value] = [ascending ? 'gt' : 'lt', literal(last.value)]
    return `${orderedBy}.${beyond}.${value},and(${orderedBy}.eq.${value},${id}.${beyond}.${literal(last.id)})`
  }
  return infiniteQueryOptions({
    queryKey: [LISTS, ...queryKey],
    async queryFn({ pageParam }): Promise<Page<Item>> {
      const blocked = await fetchBlockedUsers()
      const rows = (await query((db) => {
        const all = select(db, blocked)
        const rest = pageParam ? all.or(following(pageParam)) : all
        return rest.order(orderedBy, { ascending }).order(id, { ascending }).limit(SIZE)
      })) as readonly Row[]
      return { items: await read(rows), last: rows.length < SIZE ? undefined : placeOf(rows.at(-1)!) }
    },
    initialPageParam: undefined as Place | undefined,
    getNextPageParam: ({ last }) => last,
    select: ({ pages, pageParams }: Pages<Item>) => ({ pageParams, pages: pages.map(({ items }) => items) }),
  })
}

/** Changes what the lists whose keys begin so hold, page by page; wherever they are shown, they follow. */
export function changeLists<Item>(
  key: QueryKey,
  change: (items: readonly Item[], page: number) => readonly Item[],
): void {
  const filters = { queryKey: [LISTS, ...key] }
  // What is on its way was asked for before; a list without anything yet goes on waiting for it.
  void queryClient.cancelQueries({ ...filters, predicate: ({ state }) => state.data !== undefined })
  queryClient.setQueriesData<readonly Item[] | Pages<Item>>(filters, (held) => {
    if (!held || !('pages' in held)) return held && change(held, 0)
    return { ...held, pages: held.pages.map((page, index) => ({ ...page, items: change(page.items, index) })) }
  })
}

/** Takes out of the lists at once what is gone. Those that hold only the newest are then read anew, to be full again. */
export function takeOut<Item>(key: QueryKey, isGone: (item: Item) => boolean): void {
  changeLists<Item>(key, (items) => items.filter((item) => !isGone(item)))
  const holdsNewest = ({ state }: { state: { data?: unknown } }) => Array.isArray(state.data)
  void queryClient.invalidateQueries({ queryKey: [LISTS, ...key], predicate: holdsNewest })
}
