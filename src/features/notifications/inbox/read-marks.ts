import { queryOptions } from '@tanstack/react-query'

import { query, queryClient, writeAndVerify } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { serverTimestamp } from '#/backend/server-clock'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { int, mismatch, type Field } from '#/core/record'
import { inboxKey, type InboxNotification } from '#/models/notification'
import { storedList } from '#/platform/preferences/stored-list'

import { refreshUnreadCount } from '../unread-count'

const PAGE = 200

/** Older versions stored some ids as strings. */
const broadcastId: Field<number> = {
  ...int,
  fromJson(json) {
    const value = Number(json)
    if (!Number.isInteger(value)) throw mismatch('an id', json)
    return value
  },
}

/** The broadcasts that the user has read on this phone. The backend does not store them. */
function readBroadcasts(userId: string | null) {
  const scope = btoa(userId === null ? 'guest' : `user:${userId}`)
  return storedList(`broadcast_notification_reads_v1.${scope.replaceAll('+', '-').replaceAll('/', '_')}`, broadcastId)
}

const broadcastKey = (id: number) => `broadcast:${id}`

/** The keys of notifications that were read on this phone. The cached list may still say that they are unread. */
export const readMarksProvider = (userId: string | null) =>
  queryOptions({
    queryKey: ['readMarksProvider', userId],
    queryFn: async (): Promise<ReadonlySet<string>> => new Set((await readBroadcasts(userId).read()).map(broadcastKey)),
  })

function addReadMarks(userId: string | null, keys: readonly string[]): void {
  queryClient.setQueryData(readMarksProvider(userId).queryKey, (before) => new Set([...(before ?? []), ...keys]))
}

async function markBroadcasts(userId: string | null, ids: readonly number[]): Promise<void> {
  await readBroadcasts(userId).change((before) => [...new Set([...before, ...ids])].sort((a, b) => a - b))
  addReadMarks(userId, ids.map(broadcastKey))
}

/** Marks one of the user's own notifications as read, or all of them if `id` is undefined. */
async function markPersonal(userId: string, shown: readonly InboxNotification[], id?: number): Promise<void> {
  const change = { is_read: true, read_at: serverTimestamp() }
  try {
    await writeAndVerify(
      () =>
        query((db) => {
          const unread = db.from('user_notifications').update(change).eq('user_id', userId).eq('is_read', false)
          return id === undefined ? unread : unread.eq('id', id)
        }),
      async () => {
        const left = await query((db) => {
          const unread = db.from('user_notifications').select('id').eq('user_id', userId).eq('is_read', false)
          return (id === undefined ? unread : unread.eq('id', id)).limit(1)
        })
        return left.length === 0
      },
    )
    addReadMarks(userId, shown.filter(({ source }) => source === 'personal').map(inboxKey))
  } finally {
    // Also after a failure, because only the response may have been lost.
    void refreshUnreadCount()
  }
}

async function fetchAllBroadcastIds(): Promise<readonly number[]> {
  const ids: number[] = []
  for (;;) {
    const after = ids.at(-1) ?? 0
    const page = await query((db) =>
      db.from('broadcast_notifications').select('id').gt('id', after).order('id').limit(PAGE),
    )
    ids.push(...parseRows(page, (row) => row.id as number))
    if (page.length < PAGE) return ids
  }
}

const logFailure = (error: unknown) => logger.error('Marking notifications as read failed', error)

export async function markRead(entry: InboxNotification): Promise<void> {
  const userId = currentUserId()
  const { id } = entry.notification
  if (entry.source === 'broadcast') await markBroadcasts(userId, [id])
  else if (userId !== null) await markPersonal(userId, [entry], id).catch(logFailure)
}

/** Marks all notifications as read, also those that the list has not fetched yet. */
export async function markAllRead(shown: readonly InboxNotification[]): Promise<void> {
  const userId = currentUserId()
  const broadcasts = fetchAllBroadcastIds().then((ids) => markBroadcasts(userId, ids))
  if (userId !== null) await markPersonal(userId, shown).catch(logFailure)
  await broadcasts.catch(logFailure)
}
