import { queryOptions } from '@tanstack/react-query'

import { query, queryClient } from '#/backend'
import { changeKnown } from '#/backend/known'
import { logger } from '#/core/logger'
import { getLocaleTextFromJson } from '#/l10n'
import { isResolved, type QnaMessage, type QnaThread } from '#/models/support'

import { fetchMessages } from '../messages'
import { readThread } from '../threads/threads'
import { moveToNewInquiry } from '../unsent'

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

async function fetchThread(threadId: number, userId: string | null): Promise<QaThreadWithMessages> {
  const [inquiry, messages] = await Promise.all([fetchInquiry(threadId), fetchMessages([threadId])])
  if (userId !== null && isResolved(inquiry.thread)) void moveToNewInquiry(userId, inquiry.thread, messages)
  return { ...inquiry, messages }
}

/** One inquiry with all that was said. */
export const qnaThreadProvider = (threadId: number, userId: string | null) =>
  queryOptions({ queryKey: ['qnaThreadProvider', threadId, userId], queryFn: () => fetchThread(threadId, userId) })

/** Shows a message that has just been sent, without another way to the backend. */
export function addMessage(message: QnaMessage): void {
  const provider = qnaThreadProvider(message.threadId, message.userId)
  changeKnown(provider, (thread) => {
    const others = thread.messages.filter(({ id }) => id !== message.id)
    return { ...thread, messages: [...others, message] }
  })
  void queryClient.invalidateQueries({ queryKey: provider.queryKey })
}

/** Whether it is the person's turn: the operators close what nobody goes on with. */
export const shouldShowAutoCloseNotice = ({ thread, messages }: QaThreadWithMessages): boolean =>
  !isResolved(thread) && messages.at(-1)?.isAdminMessage === true
