import { bool, int, json, nullable, record, text, withDefault, type RecordOf } from '#/core/record'
import { tolerantTexts } from '#/models/tolerant-texts'

export const UserNotification = record(
  'UserNotification',
  {
    id: int,
    userId: nullable(text),
    title: tolerantTexts,
    body: tolerantTexts,
    data: nullable(json),
    actionUrl: nullable(text),
    type: withDefault(text, 'default'),
    isRead: withDefault(bool, false),
    createdAt: nullable(text),
    readAt: nullable(text),
  },
  { reportedName: 'UserNotification' },
)
export type UserNotification = RecordOf<typeof UserNotification>

/** Sent to one user, or to all users. */
export type NotificationSource = 'personal' | 'broadcast'

export interface InboxNotification {
  readonly source: NotificationSource
  readonly notification: UserNotification
}

/** The id alone is not unique, because each source has its own table. */
export const inboxKey = ({ source, notification }: InboxNotification): string => `${source}:${notification.id}`
