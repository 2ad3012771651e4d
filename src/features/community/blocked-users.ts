import { queryOptions } from '@tanstack/react-query'

import { query, queryClient } from '#/backend'
import { KEPT_FOR_A_VISIT } from '#/backend/query-client'
import { readEach } from '#/backend/read-each'
import { currentUserId } from '#/backend/session'

export const blockedUsersProvider = (userId: string | null) =>
  queryOptions({
    queryKey: ['blockedUsersProvider', userId],
    async queryFn() {
      if (userId === null) return []
      const blocks = await query((db) =>
        db.from('user_blocks').select('blocked_user_id').eq('user_id', userId).is('deleted_at', null),
      )
      return readEach(blocks, (block) => block.blocked_user_id as string)
    },
    staleTime: KEPT_FOR_A_VISIT,
    gcTime: KEPT_FOR_A_VISIT,
  })

/** Whom the person does not want to hear from, as "(id,id)". Every list asks; mostly the answer is there already. */
export const fetchBlockedUsers = async (): Promise<string> =>
  `(${(await queryClient.fetchQuery(blockedUsersProvider(currentUserId()))).join()})`
