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

/** The last row that the list contains from a source. Null before the first page, "end" after the last row. */
type SourceCursor = Cursor | null | 'end'
type SourceCursors = Readonly<Record<NotificationSource, SourceCursor>>

/** A row with its own cursor, because a page of the list may end in the middle of a page of its source. */
interface Entry {
  readonly entry: InboxNotification
  readonly cursor: Cursor
}

const order = { column: 'created_at', ascending: false }

async function fetchRows(source: NotificationSource, userId: string | null, after: SourceCursor): Promise<Page<Entry>> {
  if (after === 'end') return { rows: [], next: null }
  const request = { order, after, size: PAGE }
  const rows = await query((db) => {
    const all = db.from(TABLES[source]).select('*')
    return selectPage(source === 'personal' ? all.eq('user_id', userId) : all, request)
  })
  return parsePage(rows, request, (row) => ({
    // A notification with invalid data is still shown.
    entry: { source, notification: UserNotification.fromJson({ ...row, data: asJsonObject(row.data) }) },
    cursor: cursorOf(row, order),
  }))
}

/** Compares the times as strings, which is correct in the backend's format. */
function newestFirst({ entry: { notification: a } }: Entry, { entry: { notification: b } }: Entry): number {
  const [timeOfA, timeOfB] = [a.createdAt ?? '', b.createdAt ?? '']
  if (timeOfA === timeOfB) return b.id - a.id
  return timeOfA < timeOfB ? 1 : -1
}

/** Returns where a source continues after a page of the list that may contain only some of its fetched rows. */
function nextCursor(page: readonly Entry[], { rows, next }: Page<Entry>, before: SourceCursor): SourceCursor {
  if (rows.every((row) => page.includes(row))) return next ?? 'end'
  return rows.findLast((row) => page.includes(row))?.cursor ?? before
}

async function fetchPage(userId: string | null, cursors: SourceCursors) {
  const [personal, broadcast] = await Promise.all([
    fetchRows('personal', userId, cursors.personal),
    fetchRows('broadcast', userId, cursors.broadcast),
  ])
  const entries = [...personal.rows, ...broadcast.rows].sort(newestFirst).slice(0, PAGE)
  const next = {
    personal: nextCursor(entries, personal, cursors.personal),
    broadcast: nextCursor(entries, broadcast, cursors.broadcast),
  }
  return {
    rows: entries.map(({ entry }) => entry),
    next: next.personal === 'end' && next.broadcast === 'end' ? null : next,
  }
}

/** Merges the user's own notifications with the broadcasts to all users, the newest first. */
export const inboxProvider = (userId: string | null) =>
  infiniteList(['inboxProvider', userId], (after: SourceCursors | null) =>
    fetchPage(userId, after ?? { personal: userId === null ? 'end' : null, broadcast: null }),
  )

/** Refetches the unread count, and the list if it is mounted. */
export function refreshInbox(): void {
  void refreshUnreadCount()
  const provider = inboxProvider(currentUserId())
  if (queryClient.getQueryCache().find({ queryKey: provider.queryKey })?.isActive()) refetchAllPages(provider)
}

/** Hides broadcasts that have neither a text for the user's language nor a link. */
export const isForReader = ({ source, notification }: InboxNotification): boolean =>
  source === 'personal' ||
  [notification.title, notification.body].some((text) => getLocalizedText(text).trim() !== '') ||
  Boolean(notification.actionUrl) ||
  linkOf(notification) !== null
