import { isJsonObject } from '#/core/json'
import type { UserNotification } from '#/models/notification'
import { followAndReturn, openLink } from '#/navigation'

import { notificationTypes } from './notification-types'

/** Returns the link to the subject of the notification. Null if it has none. */
export function linkOf({ type, data }: UserNotification): string | null {
  const subject = notificationTypes[type]
  if (!subject || !isJsonObject(data)) return null
  const id = data[subject.idKey] ?? data.id
  return (typeof id === 'string' && id) || typeof id === 'number' ? `${subject.path}/${encodeURIComponent(id)}` : null
}

/** Resolves to true if the inbox should close, because `actionUrl` has opened another page. */
export async function openNotification(notification: UserNotification): Promise<boolean> {
  if (notification.actionUrl) return openLink(notification.actionUrl)
  const link = linkOf(notification)
  if (link) followAndReturn(link)
  return false
}
