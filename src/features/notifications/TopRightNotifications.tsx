/*
 * Shows a bell with the number of unread notifications and opens the notification screen on a tap.
 * The count belongs to the current user and is refreshed when the app resumes, since notifications
 * may have arrived in the meantime.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'

import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import { notificationsScreen, show } from '#/navigation'
import { onResume } from '#/platform/runtime'
import { BellIcon } from '#/ui/icons'

import { refreshUnreadCount, unreadNotificationsCountProvider } from './unread-count'

/** The bell in the top bar, with the number of unread notifications. */
export function TopRightNotifications() {
  const t = useTexts()
  // Counts as 0 until loaded, which hides the badge.
  const { data: count = 0 } = useQuery(unreadNotificationsCountProvider(useUserId()))
  useEffect(() => onResume(() => void refreshUnreadCount()), [])
  // 9 is shown as it is, 10 and more as "9+", which keeps the badge small; the spoken label uses
  // the same text.
  const shown = count > 9 ? '9+' : count
  return (
    <button
      type="button"
      aria-label={count > 0 ? `${t.notificationBox}, ${shown}` : t.notificationBox}
      className="relative grid size-44 shrink-0 place-items-center"
      onClick={() => void show(notificationsScreen())}
    >
      <BellIcon className="size-24" />
      {count > 0 && (
        <span className="absolute bottom-24 left-20 grid min-h-16 min-w-16 place-items-center rounded-full bg-badge px-3 text-10/10 font-bold text-white">
          {shown}
        </span>
      )}
    </button>
  )
}
