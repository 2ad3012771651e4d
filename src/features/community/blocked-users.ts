import { queryOptions } from '@tanstack/react-query'

import { query, queryClient } from '#/backend'
import { parseValidRows } from '#/backend/parse-rows'
import { TWO_MINUTES } from '#/backend/query-client'
import { currentUserId } from '#/backend/session'
import { text } from '#/core/record'

/** An address has no room for more people. */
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

/** Whether the person wants to hear from whoever has written something. */
export type IsNotBlocked = (item: { readonly userId: string | null }) => boolean

/** Leaves out whom they have blocked. Every list asks; mostly the answer is there already. */
export async function fetchBlockFilter(): Promise<IsNotBlocked> {
  const ids = await queryClient.fetchQuery(blockedUsersProvider(currentUserId()))
  const blocked = new Set<string | null>(ids)
  return ({ userId }) => !blocked.has(userId)
}

/** The latest of them as "(id,id)", for `not.in`, so that pages come full; nobody until they are known. */
export function blockedIdsFilter(): string {
  const ids = queryClient.getQueryData(blockedUsersProvider(currentUserId()).queryKey) ?? []
  return `(${ids.slice(0, MAX_BLOCKED_IDS).join()})`
}
