import { useInfiniteQuery, useMutation, useQuery } from '@tanstack/react-query'

import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import { inboxKey, type InboxNotification } from '#/models/notification'
import { popDrawerPage, useMyPageTitle, useOverlay } from '#/navigation'
import { Screen } from '#/ui/controls/Screen'
import { PagedList } from '#/ui/lists/PagedList'

import { refreshUnreadCount } from '../unread-count'
import { inboxProvider } from './inbox'
import { NotificationRow } from './NotificationRow'
import { openNotification } from './open-notification'
import { markAllRead, markRead, readMarksProvider } from './read-marks'

/** The list, and the button that marks all of it. `onLeave` runs when a tap has led to another page. */
function useInbox(onLeave: () => unknown) {
  const t = useTexts()
  const userId = useUserId()
  const query = useInfiniteQuery(inboxProvider(userId))
  const { data: marks } = useQuery(readMarksProvider(userId))
  const { mutate: readAll, isPending } = useMutation({ mutationFn: markAllRead })
  const isRead = (entry: InboxNotification) => entry.notification.isRead || marks?.has(inboxKey(entry)) === true

  const open = async (entry: InboxNotification) => {
    if (!isRead(entry)) void markRead(entry)
    if (await openNotification(entry.notification)) onLeave()
  }
  const refetch: typeof query.refetch = (options) => {
    void refreshUnreadCount()
    return query.refetch(options)
  }
  const list = (
    <PagedList query={{ ...query, refetch }} keyOf={inboxKey}>
      {(entry) => (
        <NotificationRow notification={entry.notification} isRead={isRead(entry)} onTap={() => void open(entry)} />
      )}
    </PagedList>
  )
  const readAllButton = (
    <button
      type="button"
      disabled={isPending}
      onClick={() => readAll(query.data?.pages.flat() ?? [])}
      className="press line-clamp-2 min-h-48 max-w-112 px-4 text-right text-14 font-semibold text-accessible-primary disabled:text-grey-600"
    >
      {t.readAll}
    </button>
  )
  return { list, readAllButton }
}

/** What the operators and other people have told this person, in the drawer. */
export function NotificationsPage() {
  const t = useTexts()
  useMyPageTitle(t.notificationBox)
  const { list, readAllButton } = useInbox(popDrawerPage)
  return (
    <div className="flex h-full flex-col">
      <div className="flex shrink-0 justify-end border-b border-grey-200 px-16">{readAllButton}</div>
      <div className="min-h-0 grow">{list}</div>
    </div>
  )
}

/** The same over the whole screen, where the bell leads. */
export function NotificationsScreen() {
  const t = useTexts()
  const { close } = useOverlay()
  const { list, readAllButton } = useInbox(close)
  return (
    <Screen title={t.notificationBox} onBack={close} action={readAllButton}>
      <div className="h-full pt-8">{list}</div>
    </Screen>
  )
}
