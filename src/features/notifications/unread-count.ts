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

/** The number of unread notifications of the user, without broadcasts. Fetching it also updates the badge of the app icon. */
export const unreadNotificationsCountProvider = (userId: string | null) =>
  queryOptions({
    queryKey: ['unreadNotificationsCountProvider', userId],
    async queryFn() {
      const count = await countUnread(userId)
      if (userId === currentUserId()) {
        showBadge(count).catch((error: unknown) => logger.warning('Updating the badge of the app icon failed', error))
      }
      return count
    },
    // Not cached without a user, so that each sign-out fetches again and removes the badge.
    ...(userId !== null && { gcTime: UNTIL_SIGN_OUT }),
  })

/** Refetches the count. If that fails, the previous one stays. */
export const refreshUnreadCount = (): Promise<void> =>
  queryClient.invalidateQueries({ queryKey: ['unreadNotificationsCountProvider'] })
