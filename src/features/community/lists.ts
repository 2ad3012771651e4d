import type { PostgrestClient, PostgrestSingleResponse } from '@supabase/postgrest-js'
import type { InfiniteData, QueryKey } from '@tanstack/react-query'

import { query, queryClient } from '#/backend'
import { listInPages, onePage, readPage, type Page, type RowPlace } from '#/backend/pages'

import { fetchBlockedUsers } from './blocked-users'

/** The keys of all lists of posts and comments begin so. */
export const LISTS = 'communityLists'

const SIZE = 10

type Row = Readonly<Record<string, unknown>>

/** What is asked of a table, as far as a list goes on with it. */
interface Selection extends PromiseLike<PostgrestSingleResponse<Row[]>> {
  or(condition: string): this
  order(column: string, options: { ascending: boolean; nullsFirst?: boolean }): this
  limit(count: number): this
}

export type Pages<Item> = InfiniteData<Page<Item>, RowPlace | null>

interface List<Item> {
  readonly queryKey: QueryKey
  /** Which rows, in no order yet. `blocked` is whom the reader has blocked, for `not.in`. */
  readonly select: (db: PostgrestClient, blocked: string) => Selection
  /** The newest first, or titles from A to Z. */
  readonly orderedBy: 'created_at' | 'title'
  /** Parts rows that are equal in their order. */
  readonly id: string
  readonly read: (row: Row) => Item
  /** Adds to the items of a page what is asked for together. */
  readonly complete?: (items: readonly Item[]) => Promise<readonly Item[]>
}

/** A list for `PagedList`. */
export const inPages = <Item>({ queryKey, select, orderedBy, id, read, complete }: List<Item>) =>
  listInPages([LISTS, ...queryKey], async (after): Promise<Page<Item>> => {
    const blocked = await fetchBlockedUsers()
    const wish = { order: { column: orderedBy, ascending: orderedBy === 'title', id }, after, size: SIZE }
    const page = readPage(await query((db) => onePage(select(db, blocked), wish)), wish, read)
    return complete ? { ...page, rows: await complete(page.rows) } : page
  })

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
    return { ...held, pages: held.pages.map((page, index) => ({ ...page, rows: change(page.rows, index) })) }
  })
}

/** Takes out of the lists at once what is gone. Those that hold only the newest are then read anew, to be full again. */
export function takeOut<Item>(key: QueryKey, isGone: (item: Item) => boolean): void {
  changeLists<Item>(key, (items) => items.filter((item) => !isGone(item)))
  const holdsNewest = ({ state }: { state: { data?: unknown } }) => Array.isArray(state.data)
  void queryClient.invalidateQueries({ queryKey: [LISTS, ...key], predicate: holdsNewest })
}
