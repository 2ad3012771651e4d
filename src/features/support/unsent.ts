import { unsentWords } from '#/features/account'
import { nullable, record, text, type RecordOf } from '#/core/record'
import type { QnaMessage, QnaThread } from '#/models/support'

export const INQUIRY = 'inquiry'

/** A new inquiry that nobody has received. */
export const UnsentInquiry = record('UnsentInquiry', { categoryCode: nullable(text), title: text, content: text })
export type UnsentInquiry = RecordOf<typeof UnsentInquiry>

/** With what goes with it. */
export interface Inquiry extends UnsentInquiry {
  readonly files: readonly File[]
}

/** The field of an inquiry, where the next message is written. */
export const messageFieldOf = (threadId: number) => `${INQUIRY}/${threadId}`

/** Until the inquiry is opened its words belong to the form of new ones, and then to its own field. */
export function keepInquiry(userId: string | null, inquiry: Inquiry, threadId: number | undefined): void {
  const { files, ...words } = inquiry
  const form = unsentWords(userId, INQUIRY, UnsentInquiry)
  const isOpened = threadId !== undefined
  form.keep(isOpened || (!words.title && !words.content) ? null : words)
  form.attach(isOpened ? [] : files)
  if (!isOpened) return
  const field = unsentWords(userId, messageFieldOf(threadId), text)
  field.keep(words.content || null)
  field.attach(files)
}

/** When only the answer was lost as an inquiry was opened, its question still waits in the form of new ones. */
export async function findQuestion(userId: string, { id, title }: QnaThread): Promise<void> {
  const form = unsentWords(userId, INQUIRY, UnsentInquiry)
  const words = await form.read()
  if (words?.title === title) keepInquiry(userId, { ...words, files: form.files() }, id)
}

/**
 * An inquiry was closed while its next message was being written: the words wait in the form of new ones, unless that
 * holds others. What has arrived after all is not unsent.
 */
export async function moveToNewInquiry(
  userId: string,
  { id, title }: QnaThread,
  said: readonly QnaMessage[],
): Promise<void> {
  const field = unsentWords(userId, messageFieldOf(id), text)
  const content = await field.read()
  if (!content || said.some((message) => message.content === content.trim())) return
  if (await unsentWords(userId, INQUIRY, UnsentInquiry).read()) return
  keepInquiry(userId, { categoryCode: null, title, content, files: field.files() }, undefined)
  field.keep(null)
  field.attach([])
}
