import { queryOptions } from '@tanstack/react-query'

import { query, queryClient } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { updateCached } from '#/backend/query-cache'
import { logger } from '#/core/logger'
import { getLocaleTextFromJson } from '#/l10n'
import { isResolved, type QnaMessage, type QnaThread } from '#/models/support'

import { moveQuestionToThread, moveToNewInquiry } from '../inquiry-drafts'
import { fetchMessages } from '../messages'
import { readThread } from '../threads/threads'

interface QaThreadWithMessages {
  readonly thread: QnaThread
  /** The oldest first. */
  readonly messages: readonly QnaMessage[]
  /** What the inquiry is about. */
  readonly categoryLabel: string
}

/** What every inquiry can be about, by code. Without it an inquiry can still be read. */
async function fetchCategoryLabels(): Promise<ReadonlyMap<unknown, string>> {
  try {
    const rows = await query((db) => db.from('qna_categories').select('code,label'))
    return new Map(parseRows(rows, ({ code, label }) => [code, getLocaleTextFromJson(label)]))
  } catch (error) {
    logger.error('The category of an inquiry is missing', error)
    return new Map()
  }
}

async function fetchThread(threadId: number, userId: string | null): Promise<QaThreadWithMessages> {
  // All at once: to ask for its own category alone would take a second way, after the inquiry has come.
  const [row, messages, categoryLabels] = await Promise.all([
    query((db) => db.from('qna_threads').select('*').eq('id', threadId).single()),
    fetchMessages([threadId]),
    fetchCategoryLabels(),
  ])
  const thread = readThread(row)
  if (userId !== null) await (isResolved(thread) ? moveToNewInquiry : moveQuestionToThread)(userId, thread, messages)
  return { thread, messages, categoryLabel: categoryLabels.get(row.category_code) ?? '' }
}

/** One inquiry with all that was said. */
export const qnaThreadProvider = (threadId: number, userId: string | null) =>
  queryOptions({ queryKey: ['qnaThreadProvider', threadId, userId], queryFn: () => fetchThread(threadId, userId) })

/** Shows a message that has just been sent, without another way to the backend. */
export function addMessage(message: QnaMessage): void {
  const provider = qnaThreadProvider(message.threadId, message.userId)
  updateCached(provider, (thread) => {
    const others = thread.messages.filter(({ id }) => id !== message.id)
    return { ...thread, messages: [...others, message] }
  })
  void queryClient.invalidateQueries({ queryKey: provider.queryKey })
}

/** Whether it is the person's turn: the operators close what nobody goes on with. */
export const shouldShowAutoCloseNotice = ({ thread, messages }: QaThreadWithMessages): boolean =>
  !isResolved(thread) && messages.at(-1)?.isAdminMessage === true
