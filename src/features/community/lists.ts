import type { PostgrestClient, PostgrestSingleResponse } from '@supabase/postgrest-js'
import type { InfiniteData, QueryKey } from '@tanstack/react-query'

import { query, queryClient } from '#/backend'
import { infiniteList, selectPage, parsePage, type Page, type Cursor, type PageableQuery } from '#/backend/pagination'

import { fetchBlockFilter, blockedIdsFilter, type IsNotBlocked } from './blocked-users'

/** The keys of all lists of posts and comments begin so. */
export const COMMUNITY_LISTS = 'communityLists'

const SIZE = 10

type Row = Readonly<Record<string, unknown>>

interface SelectedRows extends PageableQuery, PromiseLike<PostgrestSingleResponse<Row[]>> {}

export type Pages<Item> = InfiniteData<Page<Item>, Cursor | null>

interface Written {
  readonly userId: string | null
}

interface Source<Item> {
  /** Which rows, in no order yet. `blocked` names whom the reader has blocked, for `not.in`. */
  readonly select: (db: PostgrestClient, blocked: string) => SelectedRows
  /** The newest first, or titles from A to Z. */
  readonly orderedBy: 'created_at' | 'title'
  /** Parts rows that are equal in their order. */
  readonly id: string
  readonly read: (row: Row) => Item
}

interface List<Item> extends Source<Item> {
  readonly queryKey: QueryKey
  /** Adds to the items of a page what is asked for together. */
  readonly complete?: (items: readonly Item[], isHeard: IsNotBlocked) => Promise<readonly Item[]>
}

/**
 * Some rows of a list, without those of blocked people: they may be fewer than `size` although others follow. The first
 * list of a visit does not wait to hear who is blocked before it asks.
 */
async function fetchRows<Item extends Written>(
  { select, orderedBy, id, read }: Source<Item>,
  after: Cursor | null,
  size: number,
): Promise<Page<Item>> {
  const request = { order: { column: orderedBy, ascending: orderedBy === 'title', id }, after, size }
  const [isHeard, found] = await Promise.all([
    fetchBlockFilter(),
    query((db) => selectPage(select(db, blockedIdsFilter()), request)),
  ])
  const { rows, next } = parsePage(found, request, read)
  return { rows: rows.filter(isHeard), next }
}

/** A list for `PagedList`. */
export const communityList = <Item extends Written>({ queryKey, complete, ...source }: List<Item>) =>
  infiniteList([COMMUNITY_LISTS, ...queryKey], async (after): Promise<Page<Item>> => {
    const page = await fetchRows(source, after, SIZE)
    return complete ? { ...page, rows: await complete(page.rows, await fetchBlockFilter()) } : page
  })

/** The first rows of a list, as many as there are up to `count`. */
export async function fetchFirstRows<Item extends Written>(
  source: Source<Item>,
  count: number,
): Promise<readonly Item[]> {
  const found: Item[] = []
  let after: Cursor | null = null
  do {
    const page: Page<Item> = await fetchRows(source, after, count)
    found.push(...page.rows)
    after = page.next
  } while (after && found.length < count)
  return found.slice(0, count)
}

type Change<Item> = (items: readonly Item[], page: number) => readonly Item[]

/** Changes what the lists whose keys begin so hold, page by page; wherever they are shown, they follow. */
export function updateLists<Item>(key: QueryKey, change: Change<Item>): void {
  queryClient.setQueriesData<readonly Item[] | Pages<Item>>({ queryKey: [COMMUNITY_LISTS, ...key] }, (held) => {
    if (!held || !('pages' in held)) return held && change(held, 0)
    return { ...held, pages: held.pages.map((page, index) => ({ ...page, rows: change(page.rows, index) })) }
  })
}

/** The same after something was stored. What is on its way was asked for before, and would take it back. */
export function updateListsAfterWrite<Item>(key: QueryKey, change: Change<Item>): void {
  // A list without anything yet goes on waiting.
  const isFilled = ({ state }: { state: { data?: unknown } }) => state.data !== undefined
  void queryClient.cancelQueries({ queryKey: [COMMUNITY_LISTS, ...key], predicate: isFilled })
  updateLists(key, change)
}

/** Reads anew the lists that hold only the newest, so that they are full again. */
export function refetchShortLists(key: QueryKey): void {
  const holdsNewest = ({ state }: { state: { data?: unknown } }) => Array.isArray(state.data)
  void queryClient.invalidateQueries({ queryKey: [COMMUNITY_LISTS, ...key], predicate: holdsNewest })
}

/** Takes out of the lists at once what is gone, also from among the replies. */
export function removeFromLists<Item extends object>(key: QueryKey, isGone: (item: Item) => boolean): void {
  type Answered = Item & { readonly children?: readonly Answered[] | null }
  const rest = (items: readonly Answered[]): readonly Answered[] =>
    items
      .filter((item) => !isGone(item))
      .map((item) => (item.children?.length ? { ...item, children: rest(item.children) } : item))
  updateListsAfterWrite(key, rest)
  refetchShortLists(key)
}
