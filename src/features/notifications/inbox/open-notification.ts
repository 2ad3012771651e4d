import { isJsonObject } from '#/core/json'
import type { UserNotification } from '#/models/notification'
import { followAndReturn, openLink } from '#/navigation'

/** By notification type: the path of the link, and the key of the id in `data`. */
const TARGETS: Readonly<Record<string, readonly [path: string, key: string]>> = {
  vote: ['vote/detail', 'vote_id'],
  post: ['post', 'post_id'],
  qna: ['qna', 'question_id'],
  question_created: ['qna', 'question_id'],
  answer_created: ['qna', 'question_id'],
}

/** Returns the link to the subject of the notification. Null if it has none. */
export function linkOf({ type, data }: UserNotification): string | null {
  const [path, key] = TARGETS[type] ?? []
  if (!path || !key || !isJsonObject(data)) return null
  const id = data[key] ?? data.id
  return (typeof id === 'string' && id) || typeof id === 'number' ? `${path}/${encodeURIComponent(id)}` : null
}

/** Resolves to true if the inbox should close, because `actionUrl` has opened another page. */
export async function openNotification(notification: UserNotification): Promise<boolean> {
  if (notification.actionUrl) return openLink(notification.actionUrl)
  const link = linkOf(notification)
  if (link) followAndReturn(link)
  return false
}
