import { infiniteQueryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseDateTime } from '#/core/date-time'
import { isJsonObject } from '#/core/json'
import { UserNotification, type InboxNotification, type NotificationSource } from '#/models/notification'
import { decodeObject } from '#/models/tolerant-texts'

const PAGE = 20

const TABLES = { personal: 'user_notifications', broadcast: 'broadcast_notifications' } as const

/** The last row that was shown of a source; `null` before the first, "end" when there are no more. */
type Place = { readonly createdAt: string; readonly id: number } | null | 'end'
type Places = Readonly<Record<NotificationSource, Place>>

/** Some senders write the data as JSON text; what is no data at all must not cost the notification. */
const dataOf = (data: unknown) => (typeof data === 'string' ? decodeObject(data) : isJsonObject(data) ? data : null)

async function fetchRows(source: NotificationSource, userId: string | null, place: Place) {
  if (place === 'end') return []
  const rows = await query((db) => {
    const newestFirst = db
      .from(TABLES[source])
      .select('*')
      .order('created_at', { ascending: false, nullsFirst: false })
      .order('id', { ascending: false })
      .limit(PAGE)
    const own = source === 'personal' ? newestFirst.eq('user_id', userId) : newestFirst
    if (!place) return own
    // Several may be of the same microsecond: their ids go on where the time stands still.
    return own.or(`created_at.lt.${place.createdAt},and(created_at.eq.${place.createdAt},id.lt.${place.id})`)
  })
  return rows.map((row): InboxNotification => ({
    source,
    notification: UserNotification.fromJson({ ...row, data: dataOf(row.data) }),
  }))
}

const timeOf = ({ notification: { createdAt } }: InboxNotification) => (createdAt ? parseDateTime(createdAt).micros : 0)

const newestFirst = (a: InboxNotification, b: InboxNotification) =>
  timeOf(b) - timeOf(a) || b.notification.id - a.notification.id

/** Where a source goes on after a page that shows some of the rows that were fetched. */
function placeAfter(page: readonly InboxNotification[], rows: readonly InboxNotification[], before: Place): Place {
  if (rows.length < PAGE && rows.every((row) => page.includes(row))) return 'end'
  const last = rows.findLast((row) => page.includes(row))?.notification
  return last ? { createdAt: last.createdAt ?? '', id: last.id } : before
}

async function fetchPage(userId: string | null, places: Places) {
  const [personal, broadcast] = await Promise.all([
    fetchRows('personal', userId, places.personal),
    fetchRows('broadcast', userId, places.broadcast),
  ])
  const entries = [...personal, ...broadcast].sort(newestFirst).slice(0, PAGE)
  const next = {
    personal: placeAfter(entries, personal, places.personal),
    broadcast: placeAfter(entries, broadcast, places.broadcast),
  }
  return { entries, next: next.personal === 'end' && next.broadcast === 'end' ? null : next }
}

/** What was sent to a person and what was sent to everybody, as one list with the newest first. */
export const inboxProvider = (userId: string | null) =>
  infiniteQueryOptions({
    queryKey: ['inboxProvider', userId],
    queryFn: ({ pageParam }) => fetchPage(userId, pageParam),
    initialPageParam: { personal: userId === null ? 'end' : null, broadcast: null } as Places,
    getNextPageParam: ({ next }) => next,
    select: ({ pages, pageParams }) => ({ pageParams, pages: pages.map(({ entries }) => entries) }),
  })
