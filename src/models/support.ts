import { nestedRows } from '#/backend/parse-rows'
import { bool, dateTime, int, nullable, record, text, withDefault, type RecordOf } from '#/core/record'

/** A question to the support and where it stands: "RECEIVED", "IN_PROGRESS" or "RESOLVED". */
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

/** What a question can be about, in the language of the application. */
export interface QnaCategory {
  readonly code: string
  readonly label: string
  /** What a new question starts with. */
  readonly questionTemplate: string | null
}
