import { isJsonObject, type JsonObject } from '#/core/json'
import { bool, int, json, nullable, record, text, withDefault, type Field, type RecordOf } from '#/core/record'

/** Senders write texts by language, as JSON text or plain; whatever came is shown rather than refused. */
export const tolerantTexts: Field<JsonObject> = {
  ...json,
  fromJson(value) {
    if (isJsonObject(value)) return value
    if (typeof value !== 'string') return { ko: '', en: '' }
    return decodeObject(value) ?? { ko: value, en: value }
  },
}

/** The object that a text holds as JSON, if it does. */
export function decodeObject(written: string): JsonObject | undefined {
  try {
    const decoded: unknown = JSON.parse(written)
    return isJsonObject(decoded) ? decoded : undefined
  } catch {
    return undefined
  }
}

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
