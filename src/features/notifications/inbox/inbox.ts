import { query, queryClient } from '#/backend'
import {
  infiniteList,
  selectPage,
  cursorOf,
  refetchAllPages,
  parsePage,
  type Page,
  type Cursor,
} from '#/backend/pagination'
import { currentUserId } from '#/backend/session'
import { asJsonObject } from '#/core/json'
import { getLocalizedText } from '#/l10n'
import { UserNotification, type InboxNotification, type NotificationSource } from '#/models/notification'

import { refreshUnreadCount } from '../unread-count'
import { linkOf } from './open-notification'

const PAGE = 20

const TABLES = { personal: 'user_notifications', broadcast: 'broadcast_notifications' } as const

/** The last row that was shown of a source; `null` before the first, "end" when there are no more. */
type Place = Cursor | null | 'end'
type Places = Readonly<Record<NotificationSource, Place>>

/** A row with its place, so that its source can go on behind it. */
interface Entry {
  readonly entry: InboxNotification
  readonly place: Cursor
}

const order = { column: 'created_at', ascending: false }

async function fetchRows(source: NotificationSource, userId: string | null, after: Place): Promise<Page<Entry>> {
  if (after === 'end') return { rows: [], next: null }
  const request = { order, after, size: PAGE }
  const rows = await query((db) => {
    const all = db.from(TABLES[source]).select('*')
    return selectPage(source === 'personal' ? all.eq('user_id', userId) : all, request)
  })
  return parsePage(rows, request, (row) => ({
    // What is no data at all must not cost the notification.
    entry: { source, notification: UserNotification.fromJson({ ...row, data: asJsonObject(row.data) }) },
    place: cursorOf(row, order),
  }))
}

/** The backend writes times so that they sort as texts. */
function newestFirst({ entry: { notification: a } }: Entry, { entry: { notification: b } }: Entry): number {
  const [timeOfA, timeOfB] = [a.createdAt ?? '', b.createdAt ?? '']
  if (timeOfA === timeOfB) return b.id - a.id
  return timeOfA < timeOfB ? 1 : -1
}

/** Where a source goes on after a page that shows some of the rows that were fetched. */
function placeAfter(page: readonly Entry[], { rows, next }: Page<Entry>, before: Place): Place {
  if (rows.every((row) => page.includes(row))) return next ?? 'end'
  return rows.findLast((row) => page.includes(row))?.place ?? before
}

async function fetchPage(userId: string | null, places: Places) {
  const [personal, broadcast] = await Promise.all([
    fetchRows('personal', userId, places.personal),
    fetchRows('broadcast', userId, places.broadcast),
  ])
  const entries = [...personal.rows, ...broadcast.rows].sort(newestFirst).slice(0, PAGE)
  const next = {
    personal: placeAfter(entries, personal, places.personal),
    broadcast: placeAfter(entries, broadcast, places.broadcast),
  }
  return {
    rows: entries.map(({ entry }) => entry),
    next: next.personal === 'end' && next.broadcast === 'end' ? null : next,
  }
}

/** What was sent to a person and what was sent to everybody, as one list with the newest first. */
export const inboxProvider = (userId: string | null) =>
  infiniteList(['inboxProvider', userId], (after: Places | null) =>
    fetchPage(userId, after ?? { personal: userId === null ? 'end' : null, broadcast: null }),
  )

/** Reads the list anew for whoever has it before them, and what the bell counts. */
export function refreshInbox(): void {
  void refreshUnreadCount()
  const provider = inboxProvider(currentUserId())
  if (queryClient.getQueryCache().find({ queryKey: provider.queryKey })?.isActive()) refetchAllPages(provider)
}

/** What goes to everybody may have no words for some of them, and then only what it leads to is of use. */
export const isForReader = ({ source, notification }: InboxNotification): boolean =>
  source === 'personal' ||
  [notification.title, notification.body].some((text) => getLocalizedText(text).trim() !== '') ||
  Boolean(notification.actionUrl) ||
  linkOf(notification) !== null
