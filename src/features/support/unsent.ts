import { nullable, record, text, type RecordOf } from '#/core/record'
import { formOf } from '#/features/account'
import { texts } from '#/l10n'
import { isResolved, type QnaMessage, type QnaThread } from '#/models/support'
import { SnackbarUtil } from '#/ui/notices/SnackbarUtil'

export const UnsentInquiry = record('UnsentInquiry', { categoryCode: nullable(text), title: text, content: text })
export type UnsentInquiry = RecordOf<typeof UnsentInquiry>

const nothingAsked: UnsentInquiry = { categoryCode: null, title: '', content: '' }

/** For `useForm` and `formOf`: a new inquiry, and the next message of one. */
export const inquiryForm = ['inquiry', UnsentInquiry, nothingAsked] as const
export const messageForm = (threadId: number) => [`inquiry/${threadId}`, text, ''] as const

type Said = Pick<QnaMessage, 'content'>

/** An inquiry that was opened takes over its question, which until then waits in the form of new ones. */
export async function findQuestion(userId: string, thread: QnaThread, said: readonly Said[]): Promise<void> {
  const form = formOf(userId, ...inquiryForm)
  const { title, content } = await form.read()
  const hasArrived = said.some((message) => message.content === content)
  if (title !== thread.title || isResolved(thread) || (said.length > 0 && !hasArrived)) return
  formOf(userId, ...messageForm(thread.id)).keep(hasArrived ? '' : content, form.files())
  form.keep(nothingAsked, [])
}

/**
 * An inquiry was closed while its next message was being written: the words wait in the form of new ones, unless that
 * holds others. What has arrived after all is not unsent.
 */
export async function moveToNewInquiry(userId: string, { id, title }: QnaThread, said: readonly Said[]): Promise<void> {
  const field = formOf(userId, ...messageForm(id))
  const content = await field.read()
  if (!content || said.some((message) => message.content === content.trim())) return
  const form = formOf(userId, ...inquiryForm)
  if (!UnsentInquiry.equals(await form.read(), nothingAsked)) return
  form.keep({ categoryCode: null, title, content }, field.files())
  field.keep('', [])
  SnackbarUtil.showSnackbar(texts().wordsWaitInNewInquiry, 'info', { isAtTop: true })
}
