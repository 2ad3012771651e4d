/*
 * Pages through the user's notifications, marks them as read when tapped and opens what they lead
 * to. An entry counts as read by its own flag or by a separately cached mark. The bell's count is
 * a query of its own, so it is refreshed along with the list.
 */
import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'

import { useUserId } from '#/backend/session'
import { inboxKey, type InboxNotification } from '#/models/notification'
import { useOnReturn } from '#/navigation'
import { PagedList } from '#/ui/lists/PagedList'

import { refreshUnreadCount } from '../unread-count'
import { inboxProvider, isForReader, refreshInbox } from './inbox'
import { NotificationRow } from './NotificationRow'
import { openNotification } from './open-notification'
import { markRead, readMarksProvider } from './read-marks'

/** `onLeave` is called after a tap has opened another page. */
export function InboxList({ onLeave }: { onLeave: () => unknown }) {
  const userId = useUserId()
  const query = useInfiniteQuery(inboxProvider(userId))
  const { data: marks } = useQuery(readMarksProvider(userId))
  // Without loaded marks the lookup gives undefined, which the comparison turns into false.
  const isRead = (entry: InboxNotification) => entry.notification.isRead || marks?.has(inboxKey(entry)) === true

  const open = async (entry: InboxNotification) => {
    // Not awaited, so that a slow backend does not delay the opening.
    if (!isRead(entry)) void markRead(entry)
    if (await openNotification(entry.notification)) onLeave()
  }
  // The bell must show the same number as the list, which has just been fetched.
  useEffect(() => void refreshUnreadCount(), [])
  useOnReturn(refreshInbox)
  // Replaces the query's own refetch in the object below, so that reloading the list renews the
  // count too.
  const refetch: typeof query.refetch = (options) => {
    void refreshUnreadCount()
    return query.refetch(options)
  }
  return (
    <PagedList query={{ ...query, refetch }} keyOf={inboxKey} arrange={(entries) => entries.filter(isForReader)}>
      {(entry) => (
        <NotificationRow notification={entry.notification} isRead={isRead(entry)} onTap={() => void open(entry)} />
      )}
    </PagedList>
  )
}
