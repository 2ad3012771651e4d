import { query } from '#/backend'
import { updateCached } from '#/backend/query-cache'
import { serverTimestamp } from '#/backend/server-clock'
import { currentUserId } from '#/backend/session'

import { blockedUsersProvider } from '../blocked-users'
import { removeFromLists } from '../lists'

/** Idempotent. An upsert, because a user who was blocked and unblocked before still has a row. */
async function blockUser(userId: string | null, blockedUserId: string): Promise<void> {
  const block = { user_id: userId, blocked_user_id: blockedUserId }
  const time = { created_at: serverTimestamp(), deleted_at: null }
  await query((db) => db.from('user_blocks').upsert({ ...block, ...time }))
  updateCached(blockedUsersProvider(userId), (cached) => [blockedUserId, ...cached])
  removeFromLists<{ userId: string | null }>([], (item) => item.userId === blockedUserId)
}

export interface Report {
  readonly item: 'post' | 'comment'
  readonly id: string
  readonly authorId: string | null
  readonly reason: string
  readonly blocksAuthor: boolean
}

/** Idempotent: a user has only one report of each post or comment. */
export async function sendReport({ item, id, authorId, reason, blocksAuthor }: Report): Promise<void> {
  const userId = currentUserId()
  const report = { [`${item}_id`]: id, user_id: userId, reason }
  await query((db) => db.from(`${item}_reports`).upsert(report, { ignoreDuplicates: true }))
  if (blocksAuthor && authorId) await blockUser(userId, authorId)
}
