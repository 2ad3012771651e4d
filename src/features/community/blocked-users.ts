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

/** Whom the person does not want to hear from. */
export interface BlockedUsers {
  /** Leaves out all of them. */
  readonly isHeard: (item: { readonly userId: string | null }) => boolean
}

/** Every list asks; mostly the answer is there already. */
export async function fetchBlockedUsers(): Promise<BlockedUsers> {
  const ids = await queryClient.fetchQuery(blockedUsersProvider(currentUserId()))
  const all = new Set<string | null>(ids)
  return { isHeard: ({ userId }) => !all.has(userId) }
}

/** The latest of them as "(id,id)", for `not.in`, so that pages come full; nobody until they are known. */
export function nameBlockedUsers(): string {
  const ids = queryClient.getQueryData(blockedUsersProvider(currentUserId()).queryKey) ?? []
  return `(${ids.slice(0, MOST_NAMED).join()})`
}
