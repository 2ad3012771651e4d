import { isJsonObject } from '#/core/json'
import type { UserNotification } from '#/models/notification'
import { followAndReturn, openLink } from '#/navigation'

/** Where each kind leads, and under which names its data carries the id. */
const TARGETS: Readonly<Record<string, readonly [path: string, key: string]>> = {
  vote: ['vote/detail', 'vote_id'],
  post: ['post', 'post_id'],
  qna: ['qna', 'question_id'],
  question_created: ['qna', 'question_id'],
  answer_created: ['qna', 'question_id'],
}

/** The link to what a notification tells of; `null` when it only tells. */
export function linkOf({ type, data }: UserNotification): string | null {
  const [path, key] = TARGETS[type] ?? []
  if (!path || !key || !isJsonObject(data)) return null
  const id = data[key] ?? data.id
  return (typeof id === 'string' && id) || typeof id === 'number' ? `${path}/${encodeURIComponent(id)}` : null
}

/** Answers whether the link that came with it has led to another page of the application, and the inbox is to go. */
export async function openNotification(notification: UserNotification): Promise<boolean> {
  if (notification.actionUrl) return openLink(notification.actionUrl)
  const link = linkOf(notification)
  if (link) followAndReturn(link)
  return false
}
