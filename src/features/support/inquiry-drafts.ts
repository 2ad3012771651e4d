import { nullable, record, text, type RecordOf } from '#/core/record'
import { formDraft } from '#/features/account'
import { texts } from '#/l10n'
import { isResolved, type QnaMessage, type QnaThread } from '#/models/support'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

export const InquiryValues = record('InquiryValues', { categoryCode: nullable(text), title: text, content: text })
export type InquiryValues = RecordOf<typeof InquiryValues>

const emptyInquiry: InquiryValues = { categoryCode: null, title: '', content: '' }

/** For `useFormDraft` and `formDraft`: a new inquiry, and the next message of one. */
export const inquiryForm = ['inquiry', InquiryValues, emptyInquiry] as const
export const messageForm = (threadId: number) => [`inquiry/${threadId}`, text, ''] as const

type Said = Pick<QnaMessage, 'content'>

/** An inquiry that was opened takes over its question, which until then waits in the form of new ones. */
export async function moveQuestionToThread(userId: string, thread: QnaThread, said: readonly Said[]): Promise<void> {
  const form = formDraft(userId, ...inquiryForm)
  const { title, content } = await form.read()
  const hasArrived = said.some((message) => message.content === content)
  if (title !== thread.title || isResolved(thread) || (said.length > 0 && !hasArrived)) return
  formDraft(userId, ...messageForm(thread.id)).keep(hasArrived ? '' : content, form.files())
  form.keep(emptyInquiry, [])
}

/**
 * An inquiry was closed while its next message was being written: the words wait in the form of new ones, unless that
 * holds others. What has arrived after all is not unsent.
 */
export async function moveToNewInquiry(userId: string, { id, title }: QnaThread, said: readonly Said[]): Promise<void> {
  const field = formDraft(userId, ...messageForm(id))
  const content = await field.read()
  if (!content || said.some((message) => message.content === content.trim())) return
  const form = formDraft(userId, ...inquiryForm)
  if (!InquiryValues.equals(await form.read(), emptyInquiry)) return
  form.keep({ categoryCode: null, title, content }, field.files())
  field.keep('', [])
  SnackbarUtil.showSnackbar(texts().wordsWaitInNewInquiry, 'info', { isAtTop: true })
}
