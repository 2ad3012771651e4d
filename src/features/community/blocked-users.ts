import { queryOptions } from '@tanstack/react-query'

import { query, queryClient } from '#/backend'
import { KEPT_FOR_A_VISIT } from '#/backend/query-client'
import { readSome } from '#/backend/read-each'
import { currentUserId } from '#/backend/session'
import { text } from '#/core/record'

/** An address has no room for more people. */
const MOST_NAMED = 100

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
      return readSome(blocks, (block) => text.fromJson(block.blocked_user_id))
    },
    staleTime: KEPT_FOR_A_VISIT,
    gcTime: KEPT_FOR_A_VISIT,
  })

/** Whether the person wants to hear from whoever has written something. */
export type IsHeard = (item: { readonly userId: string | null }) => boolean

/** Leaves out whom they have blocked. Every list asks; mostly the answer is there already. */
export async function fetchIsHeard(): Promise<IsHeard> {
  const ids = await queryClient.fetchQuery(blockedUsersProvider(currentUserId()))
  const blocked = new Set<string | null>(ids)
  return ({ userId }) => !blocked.has(userId)
}

/** The latest of them as "(id,id)", for `not.in`, so that pages come full; nobody until they are known. */
export function nameBlockedUsers(): string {
  const ids = queryClient.getQueryData(blockedUsersProvider(currentUserId()).queryKey) ?? []
  return `(${ids.slice(0, MOST_NAMED).join()})`
}
