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

/** Some marks were once kept as texts. */
const announcementId: Field<number> = {
  ...int,
  fromJson(json) {
    const value = Number(json)
    if (!Number.isInteger(value)) throw mismatch('an id', json)
    return value
  },
}

/** Only this phone knows which announcements to everybody were read on it; each person has marks of their own. */
function readAnnouncements(userId: string | null) {
  const scope = btoa(userId === null ? 'guest' : `user:${userId}`)
  return storedList(
    `broadcast_notification_reads_v1.${scope.replaceAll('+', '-').replaceAll('/', '_')}`,
    announcementId,
  )
}

const broadcastKey = (announcement: number) => `broadcast:${announcement}`

/** The keys of what was read here, ahead of what a list says that was fetched before. */
export const readMarksProvider = (userId: string | null) =>
  queryOptions({
    queryKey: ['readMarksProvider', userId],
    queryFn: async (): Promise<ReadonlySet<string>> =>
      new Set((await readAnnouncements(userId).read()).map(broadcastKey)),
  })

function remember(userId: string | null, keys: readonly string[]): void {
  queryClient.setQueryData(readMarksProvider(userId).queryKey, (before) => new Set([...(before ?? []), ...keys]))
}

async function markAnnouncements(userId: string | null, ids: readonly number[]): Promise<void> {
  await readAnnouncements(userId).change((before) => [...new Set([...before, ...ids])].sort((a, b) => a - b))
  remember(userId, ids.map(broadcastKey))
}

/** Tells the backend that a person has read some of their notifications: one of them, or all. */
async function markPersonal(userId: string, shown: readonly InboxNotification[], one?: number): Promise<void> {
  const change = { is_read: true, read_at: serverTimestamp() }
  try {
    await writeAndVerify(
      () =>
        query((db) => {
          const unread = db.from('user_notifications').update(change).eq('user_id', userId).eq('is_read', false)
          return one === undefined ? unread : unread.eq('id', one)
        }),
      async () => {
        const left = await query((db) => {
          const unread = db.from('user_notifications').select('id').eq('user_id', userId).eq('is_read', false)
          return (one === undefined ? unread : unread.eq('id', one)).limit(1)
        })
        return left.length === 0
      },
    )
    remember(userId, shown.filter(({ source }) => source === 'personal').map(inboxKey))
  } finally {
    // Also after a failure: only the answer may have been lost.
    void refreshUnreadCount()
  }
}

async function allAnnouncements(): Promise<readonly number[]> {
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

const logFailure = (error: unknown) => logger.error('What was read is still marked as new', error)

export async function markRead(entry: InboxNotification): Promise<void> {
  const userId = currentUserId()
  const { id } = entry.notification
  if (entry.source === 'broadcast') await markAnnouncements(userId, [id])
  else if (userId !== null) await markPersonal(userId, [entry], id).catch(logFailure)
}

/** Everything that there is counts as read; what arrives meanwhile stays new. */
export async function markAllRead(shown: readonly InboxNotification[]): Promise<void> {
  const userId = currentUserId()
  const announcements = allAnnouncements().then((ids) => markAnnouncements(userId, ids))
  if (userId !== null) await markPersonal(userId, shown).catch(logFailure)
  await announcements.catch(logFailure)
}
