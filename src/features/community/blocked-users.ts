import { queryOptions } from '@tanstack/react-query'

import { query, queryClient } from '#/backend'
import { parseValidRows } from '#/backend/parse-rows'
import { TWO_MINUTES } from '#/backend/query-client'
import { currentUserId } from '#/backend/session'
import { text } from '#/core/record'

/** The URLs of requests contain these ids, and their length is limited. */
const MAX_BLOCKED_IDS = 100

export const blockedUsersProvider = (userId: string | null) =>
  queryOptions({
    queryKey: ['blockedUsersProvider', userId],
    async queryFn() {
      if (userId === null) return []
      const blocks = await query((db) =>
        db
          .from('user_blocks')
          .select('blocked_user_id')
          .eq('user_id', userId)
          .is('deleted_at', null)
          .order('created_at', { ascending: false }),
      )
      return parseValidRows(blocks, (block) => text.fromJson(block.blocked_user_id))
    },
    staleTime: TWO_MINUTES,
    gcTime: TWO_MINUTES,
  })

/** Whether the signed-in user has not blocked the author of an item. */
export type IsNotBlocked = (item: { readonly userId: string | null }) => boolean

/** Every list calls this. The ids of blocked users are cached, so it rarely needs a request. */
export async function fetchBlockFilter(): Promise<IsNotBlocked> {
  const ids = await queryClient.fetchQuery(blockedUsersProvider(currentUserId()))
  const blocked = new Set<string | null>(ids)
  return ({ userId }) => !blocked.has(userId)
}

/**
 * Returns the ids of blocked users as "(id,id)", for PostgREST's `not.in`: the backend then fills a page with other
 * authors. Returns "()" until the ids are cached.
 */
export function blockedIdsFilter(): string {
  const ids = queryClient.getQueryData(blockedUsersProvider(currentUserId()).queryKey) ?? []
  return `(${ids.slice(0, MAX_BLOCKED_IDS).join()})`
}
