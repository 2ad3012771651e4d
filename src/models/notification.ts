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

/** Sent to one person, or to everyone. */
export type NotificationSource = 'personal' | 'broadcast'

export interface InboxNotification {
  readonly source: NotificationSource
  readonly notification: UserNotification
}

/** The two sources count their ids on their own, so an id alone is not unique. */
export const inboxKey = ({ source, notification }: InboxNotification): string => `${source}:${notification.id}`
