import { nestedRows } from '#/backend/parse-rows'
import { bool, dateTime, int, nullable, record, text, withDefault, type RecordOf } from '#/core/record'

/** A question to the support. The status is "RECEIVED", "IN_PROGRESS" or "RESOLVED". */
export const QnaThread = record('QnaThread', {
  id: int,
  userId: text,
  title: text,
  createdAt: dateTime,
  updatedAt: dateTime,
  status: text,
})
export type QnaThread = RecordOf<typeof QnaThread>

export const isResolved = ({ status }: QnaThread): boolean => status.toUpperCase() === 'RESOLVED'

export const QnaAttachment = record('QnaAttachment', {
  id: int,
  messageId: int,
  fileName: text,
  filePath: text,
  fileType: nullable(text),
  fileSize: nullable(int),
  createdAt: dateTime,
})
export type QnaAttachment = RecordOf<typeof QnaAttachment>

export const QnaMessage = record('QnaMessage', {
  id: int,
  threadId: int,
  userId: text,
  content: nullable(text),
  createdAt: dateTime,
  isAdminMessage: bool,
  attachments: withDefault(nestedRows(QnaAttachment), [], { key: 'qna_attachments' }),
})
export type QnaMessage = RecordOf<typeof QnaMessage>

/** The texts are in the app's language. */
export interface QnaCategory {
  readonly code: string
  readonly label: string
  /** The initial text of a new question. */
  readonly questionTemplate: string | null
}
