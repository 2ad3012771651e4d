import type { PostgrestClient, PostgrestSingleResponse } from '@supabase/postgrest-js'
import type { InfiniteData, QueryKey } from '@tanstack/react-query'

import { query, queryClient } from '#/backend'
import { infiniteList, selectPage, parsePage, type Page, type Cursor, type PageableQuery } from '#/backend/pagination'

import { fetchBlockFilter, blockedIdsFilter, type IsNotBlocked } from './blocked-users'

/** The first element of the query keys of all lists of posts and comments. */
export const COMMUNITY_LISTS = 'communityLists'

const SIZE = 10

type Row = Readonly<Record<string, unknown>>

interface SelectedRows extends PageableQuery, PromiseLike<PostgrestSingleResponse<Row[]>> {}

export type Pages<Item> = InfiniteData<Page<Item>, Cursor | null>

interface Authored {
  readonly userId: string | null
}

interface Source<Item> {
  /** Selects the rows, still unsorted. `blocked` is the result of `blockedIdsFilter`. */
  readonly select: (db: PostgrestClient, blocked: string) => SelectedRows
  /** "created_at" puts the newest first, "title" sorts from A to Z. */
  readonly orderedBy: 'created_at' | 'title'
  /** The tie-breaker of the order, a unique column. */
  readonly id: string
  readonly read: (row: Row) => Item
}

interface List<Item> extends Source<Item> {
  readonly queryKey: QueryKey
  /** Adds data to the items of a page, such as replies, that one request fetches for all of them. */
  readonly complete?: (items: readonly Item[], isNotBlocked: IsNotBlocked) => Promise<readonly Item[]>
}

/**
 * Fetches one page without blocked authors. The first request does not wait for their ids, so their rows are also removed
 * here. A page can therefore have fewer rows than `size` although more pages follow.
 */
async function fetchRows<Item extends Authored>(
  { select, orderedBy, id, read }: Source<Item>,
  after: Cursor | null,
  size: number,
): Promise<Page<Item>> {
  const request = { order: { column: orderedBy, ascending: orderedBy === 'title', id }, after, size }
  const [isNotBlocked, response] = await Promise.all([
    fetchBlockFilter(),
    query((db) => selectPage(select(db, blockedIdsFilter()), request)),
  ])
  const { rows, next } = parsePage(response, request, read)
  return { rows: rows.filter(isNotBlocked), next }
}

/** A list for `PagedList`. */
export const communityList = <Item extends Authored>({ queryKey, complete, ...source }: List<Item>) =>
  infiniteList([COMMUNITY_LISTS, ...queryKey], async (after): Promise<Page<Item>> => {
    const page = await fetchRows(source, after, SIZE)
    return complete ? { ...page, rows: await complete(page.rows, await fetchBlockFilter()) } : page
  })

/** Fetches the first `count` rows, or all if there are fewer. If blocked authors leave gaps, it fetches more pages. */
export async function fetchFirstRows<Item extends Authored>(
  source: Source<Item>,
  count: number,
): Promise<readonly Item[]> {
  const rows: Item[] = []
  let after: Cursor | null = null
  do {
    const page: Page<Item> = await fetchRows(source, after, count)
    rows.push(...page.rows)
    after = page.next
  } while (after && rows.length < count)
  return rows.slice(0, count)
}

type Change<Item> = (items: readonly Item[], page: number) => readonly Item[]

/** Changes all cached lists whose query keys start with `COMMUNITY_LISTS` and `key`, page by page. */
export function updateLists<Item>(key: QueryKey, change: Change<Item>): void {
  queryClient.setQueriesData<readonly Item[] | Pages<Item>>({ queryKey: [COMMUNITY_LISTS, ...key] }, (cached) => {
    if (!cached || !('pages' in cached)) return cached && change(cached, 0)
    return { ...cached, pages: cached.pages.map((page, index) => ({ ...page, rows: change(page.rows, index) })) }
  })
}

/** Like `updateLists`, after a write. Cancels requests in flight, whose stale responses would revert the change. */
export function updateListsAfterWrite<Item>(key: QueryKey, change: Change<Item>): void {
  // The first fetch of a list goes on: without it the list would stay empty.
  const isFilled = ({ state }: { state: { data?: unknown } }) => state.data !== undefined
  void queryClient.cancelQueries({ queryKey: [COMMUNITY_LISTS, ...key], predicate: isFilled })
  updateLists(key, change)
}

/** Refetches the lists that show only the first rows, so that they are full again after a removal. */
export function refetchShortLists(key: QueryKey): void {
  const holdsNewest = ({ state }: { state: { data?: unknown } }) => Array.isArray(state.data)
  void queryClient.invalidateQueries({ queryKey: [COMMUNITY_LISTS, ...key], predicate: holdsNewest })
}

/** Removes items from the same lists as `updateLists`, also among the replies of comments. */
export function removeFromLists<Item extends object>(key: QueryKey, isGone: (item: Item) => boolean): void {
  type WithReplies = Item & { readonly children?: readonly WithReplies[] | null }
  const rest = (items: readonly WithReplies[]): readonly WithReplies[] =>
    items
      .filter((item) => !isGone(item))
      .map((item) => (item.children?.length ? { ...item, children: rest(item.children) } : item))
  updateListsAfterWrite(key, rest)
  refetchShortLists(key)
}
