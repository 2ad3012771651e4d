import { queryOptions } from '@tanstack/react-query'

import { query, queryClient } from '#/backend'
import { readEach } from '#/backend/read-each'
import { serverTimestamp } from '#/backend/server-clock'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { inboxKey, type InboxNotification } from '#/models/notification'
import { globalStorage } from '#/platform/preferences'

import { refreshUnreadCount } from '../unread-count'

const PAGE = 200

/** Only this phone knows which announcements to everybody were read on it; each person has marks of their own. */
function storageKey(userId: string | null): string {
  const scope = btoa(userId === null ? 'guest' : `user:${userId}`)
  return `broadcast_notification_reads_v1.${scope.replaceAll('+', '-').replaceAll('/', '_')}`
}

async function storedIds(userId: string | null): Promise<readonly number[]> {
  const text = await globalStorage.loadData(storageKey(userId), '[]')
  try {
    const ids: unknown = JSON.parse(text!)
    return Array.isArray(ids) ? ids.map(Number).filter(Number.isInteger) : []
  } catch {
    return []
  }
}

const broadcastKey = (id: number) => `broadcast:${id}`

/** The keys of what was read here, ahead of what a list says that was fetched before. */
export const readMarksProvider = (userId: string | null) =>
  queryOptions({
    queryKey: ['readMarksProvider', userId],
    queryFn: async (): Promise<ReadonlySet<string>> => new Set((await storedIds(userId)).map(broadcastKey)),
  })

function remember(userId: string | null, keys: readonly string[]): void {
  queryClient.setQueryData(readMarksProvider(userId).queryKey, (before) => new Set([...(before ?? []), ...keys]))
}

let lastWrite: Promise<unknown> = Promise.resolve()

/** One write after the other, so that none loses the marks of another. */
function markAnnouncements(userId: string | null, ids: readonly number[]): Promise<void> {
  const write = lastWrite.then(async () => {
    const all = new Set([...(await storedIds(userId)), ...ids])
    await globalStorage.saveData(storageKey(userId), JSON.stringify([...all].sort((a, b) => a - b)))
    remember(userId, ids.map(broadcastKey))
  })
  lastWrite = write.catch(() => undefined)
  return write
}

/** Tells the backend that a person has read one of their notifications, or all of them. */
async function markPersonal(userId: string, id?: number): Promise<void> {
  const change = { is_read: true, read_at: serverTimestamp() }
  const rows = await query((db) => {
    const unread = db.from('user_notifications').update(change).eq('user_id', userId).eq('is_read', false)
    return (id === undefined ? unread : unread.eq('id', id)).select('id')
  })
  remember(
    userId,
    readEach(rows, (row) => `personal:${row.id}`),
  )
  void refreshUnreadCount()
}

async function allAnnouncements(): Promise<readonly number[]> {
  const ids: number[] = []
  for (;;) {
    const after = ids.at(-1) ?? 0
    const page = await query((db) =>
      db.from('broadcast_notifications').select('id').gt('id', after).order('id').limit(PAGE),
    )
    ids.push(...readEach(page, (row) => row.id as number))
    if (page.length < PAGE) return ids
  }
}

const logFailure = (error: unknown) => logger.error('What was read is still marked as new', error)

export async function markRead({ source, notification: { id } }: InboxNotification): Promise<void> {
  const userId = currentUserId()
  if (source === 'broadcast') await markAnnouncements(userId, [id]).catch(logFailure)
  else if (userId !== null) await markPersonal(userId, id).catch(logFailure)
}

/** Everything that there is counts as read; what arrives meanwhile stays new. */
export async function markAllRead(shown: readonly InboxNotification[]): Promise<void> {
  const userId = currentUserId()
  const announcements = allAnnouncements().then((ids) => markAnnouncements(userId, ids))
  if (userId !== null) {
    const personal = shown.filter(({ source }) => source === 'personal').map(inboxKey)
    // Some of those shown as new may have been read on another phone.
    await markPersonal(userId).then(() => remember(userId, personal), logFailure)
  }
  await announcements.catch(logFailure)
}
