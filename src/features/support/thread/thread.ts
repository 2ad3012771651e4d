import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { getLocaleTextFromJson } from '#/l10n'
import { isResolved, QnaMessage, type QnaThread } from '#/models/support'

import { readThread } from '../threads/threads'

interface QaThreadWithMessages {
  readonly thread: QnaThread
  /** The oldest first. */
  readonly messages: readonly QnaMessage[]
  /** What the inquiry is about. */
  readonly categoryLabel: string
}

async function fetchThread(threadId: number): Promise<QaThreadWithMessages> {
  const { qna_categories, qna_messages, ...row } = await query((db) =>
    db
      .from('qna_threads')
      .select('*,qna_categories(label),qna_messages(*,qna_attachments(*))')
      .eq('id', threadId)
      .order('created_at', { referencedTable: 'qna_messages' })
      .order('id', { referencedTable: 'qna_messages' })
      .single(),
  )
  return {
    thread: readThread(row),
    messages: qna_messages.map(QnaMessage.fromJson),
    categoryLabel: getLocaleTextFromJson(qna_categories?.label),
  }
}

/** One inquiry with all that was said. */
export const qnaThreadProvider = (threadId: number, userId: string | null) =>
  queryOptions({ queryKey: ['qnaThreadProvider', threadId, userId], queryFn: () => fetchThread(threadId) })

/** Whether it is the person's turn: the operators close what nobody goes on with. */
export const shouldShowAutoCloseNotice = ({ thread, messages }: QaThreadWithMessages): boolean =>
  !isResolved(thread) && messages.at(-1)?.isAdminMessage === true
