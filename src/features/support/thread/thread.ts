import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { readEach } from '#/backend/read-each'
import { logger } from '#/core/logger'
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

/** Without it an inquiry can still be read. */
async function categoryLabelOf(code: unknown): Promise<string> {
  if (!code) return ''
  try {
    const row = await query((db) => db.from('qna_categories').select('label').eq('code', code).maybeSingle())
    return getLocaleTextFromJson(row?.label)
  } catch (error) {
    logger.error('The category of an inquiry is missing', error)
    return ''
  }
}

async function fetchInquiry(threadId: number) {
  const row = await query((db) => db.from('qna_threads').select('*').eq('id', threadId).single())
  return { thread: readThread(row), categoryLabel: await categoryLabelOf(row.category_code) }
}

async function fetchThread(threadId: number): Promise<QaThreadWithMessages> {
  const [inquiry, messages] = await Promise.all([
    fetchInquiry(threadId),
    query((db) =>
      db.from('qna_messages').select('*,qna_attachments(*)').eq('thread_id', threadId).order('created_at').order('id'),
    ),
  ])
  return {
    ...inquiry,
    // One without words and files would be an empty bubble.
    messages: readEach(messages, QnaMessage.fromJson).filter(
      ({ content, attachments }) => content || attachments.length > 0,
    ),
  }
}

/** One inquiry with all that was said. */
export const qnaThreadProvider = (threadId: number, userId: string | null) =>
  queryOptions({ queryKey: ['qnaThreadProvider', threadId, userId], queryFn: () => fetchThread(threadId) })

/** Whether it is the person's turn: the operators close what nobody goes on with. */
export const shouldShowAutoCloseNotice = ({ thread, messages }: QaThreadWithMessages): boolean =>
  !isResolved(thread) && messages.at(-1)?.isAdminMessage === true
