import { int, nullable, record, text, type RecordOf } from '#/core/record'
import { withLock } from '#/core/with-lock'
import { formDraft } from '#/features/account'
import { texts } from '#/l10n'
import { isResolved, type QnaMessage, type QnaThread } from '#/models/support'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

/** An inquiry that an earlier attempt has sent. Without an `id`, its response was lost and it may not exist. */
const SentThread = record('SentThread', {
  id: nullable(int),
  title: text,
  categoryCode: nullable(text),
  /** The backend's time before the first attempt. */
  since: text,
})
export type SentThread = RecordOf<typeof SentThread>

export const InquiryValues = record('InquiryValues', {
  categoryCode: nullable(text),
  title: text,
  content: text,
  thread: nullable(SentThread),
})
export type InquiryValues = RecordOf<typeof InquiryValues>

const emptyInquiry: InquiryValues = { categoryCode: null, title: '', content: '', thread: null }

/** Arguments of `useFormDraft` and `formDraft`: a new inquiry, and the next message in an existing one. */
export const inquiryForm = ['inquiry', InquiryValues, emptyInquiry] as const
export const messageForm = (threadId: number) => [`inquiry/${threadId}`, text, ''] as const

type Message = Pick<QnaMessage, 'content'>

/**
 * After sending a new inquiry was interrupted, moves its question from the form of new inquiries to the message field of
 * the inquiry. A form that is on screen or being sent stays as it is.
 */
export async function moveQuestionToThread(
  userId: string,
  thread: QnaThread,
  messages: readonly Message[],
): Promise<void> {
  const form = formDraft(userId, ...inquiryForm)
  const field = formDraft(userId, ...messageForm(thread.id))
  if (isResolved(thread) || form.isInUse() || field.isInUse()) return
  // Without the lock, which another tab holds while it sends the form: other inquiries need not wait for that.
  if ((await form.load()).title !== thread.title) return
  await withLock(form.key, async () => {
    const { title, content } = await form.load()
    const hasArrived = messages.some((message) => message.content === content)
    if (title !== thread.title || (messages.length > 0 && !hasArrived)) return
    field.keep(hasArrived ? '' : content, form.files())
    form.keep(emptyInquiry, [])
  })
}

/**
 * After an inquiry was closed while the user was writing the next message, moves the message to the form of new
 * inquiries, unless that is in use.
 */
export async function moveToNewInquiry(
  userId: string,
  { id, title }: QnaThread,
  messages: readonly Message[],
): Promise<void> {
  const field = formDraft(userId, ...messageForm(id))
  const content = await field.read()
  const isSent = messages.some((message) => message.content === content.trim())
  if ((!content || isSent) && field.files().length === 0) return
  const form = formDraft(userId, ...inquiryForm)
  const isFormEmpty = InquiryValues.equals(await form.load(), emptyInquiry) && form.files().length === 0
  if (form.isInUse() || !isFormEmpty) return
  form.keep({ ...emptyInquiry, title, content }, field.files())
  field.keep('', [])
  SnackbarUtil.showSnackbar(texts().wordsWaitInNewInquiry, 'info', { isAtTop: true })
}
