import { queryOptions } from '@tanstack/react-query'

import { query, queryClient } from '#/backend'
import { UNTIL_SIGN_OUT } from '#/backend/query-client'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { showBadge } from '#/platform/badge'

const MAX_COUNT = 200

async function countUnread(userId: string | null): Promise<number> {
  if (userId === null) return 0
  const unread = await query((db) =>
    db.from('user_notifications').select('id').eq('user_id', userId).eq('is_read', false).limit(MAX_COUNT),
  )
  return unread.length
}

/** How many of their own notifications a person has not read. The application's icon always shows the same number. */
export const unreadNotificationsCountProvider = (userId: string | null) =>
  queryOptions({
    queryKey: ['unreadNotificationsCountProvider', userId],
    async queryFn() {
      const count = await countUnread(userId)
      if (userId === currentUserId()) {
        showBadge(count).catch((error: unknown) => logger.warning('The icon does not show what is unread', error))
      }
      return count
    },
    // Each sign-out takes the number off the icon anew.
    ...(userId !== null && { gcTime: UNTIL_SIGN_OUT }),
  })

/** Counts anew. What is shown stays when that fails. */
export const refreshUnreadCount = (): Promise<void> =>
  queryClient.invalidateQueries({ queryKey: ['unreadNotificationsCountProvider'] })
