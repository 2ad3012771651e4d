import { queryOptions } from '@tanstack/react-query'

import { query, queryClient } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { updateCached } from '#/backend/query-cache'
import { logger } from '#/core/logger'
import { getLocaleTextFromJson } from '#/l10n'
import { isResolved, type QnaMessage, type QnaThread } from '#/models/support'

import { moveQuestionToThread, moveToNewInquiry } from '../inquiry-drafts'
import { fetchMessages } from '../messages'
import { parseThread } from '../threads/threads'

interface QaThreadWithMessages {
  readonly thread: QnaThread
  /** The oldest first. */
  readonly messages: readonly QnaMessage[]
  readonly categoryLabel: string
}

/** The labels of all categories, by code. Never rejects: an inquiry can be read without its category. */
async function fetchCategoryLabels(): Promise<ReadonlyMap<unknown, string>> {
  try {
    const rows = await query((db) => db.from('qna_categories').select('code,label'))
    return new Map(parseRows(rows, ({ code, label }) => [code, getLocaleTextFromJson(label)]))
  } catch (error) {
    logger.error('Fetching the categories of inquiries failed', error)
    return new Map()
  }
}

async function fetchThread(threadId: number, userId: string | null): Promise<QaThreadWithMessages> {
  // In parallel. To fetch only the category of this inquiry, the request would have to wait for the inquiry.
  const [row, messages, categoryLabels] = await Promise.all([
    query((db) => db.from('qna_threads').select('*').eq('id', threadId).single()),
    fetchMessages([threadId]),
    fetchCategoryLabels(),
  ])
  const thread = parseThread(row)
  if (userId !== null) await (isResolved(thread) ? moveToNewInquiry : moveQuestionToThread)(userId, thread, messages)
  return { thread, messages, categoryLabel: categoryLabels.get(row.category_code) ?? '' }
}

/** An inquiry with all its messages. */
export const qnaThreadProvider = (threadId: number, userId: string | null) =>
  queryOptions({ queryKey: ['qnaThreadProvider', threadId, userId], queryFn: () => fetchThread(threadId, userId) })

/** Adds a message at its place in the order of time, or replaces it. */
export const withMessage = (messages: readonly QnaMessage[], message: QnaMessage): readonly QnaMessage[] =>
  [...messages.filter(({ id }) => id !== message.id), message].toSorted(
    (a, b) => a.createdAt.micros - b.createdAt.micros,
  )

/** Shows a message that the user has just sent, before the inquiry is refetched. */
export function addMessage(message: QnaMessage): void {
  const provider = qnaThreadProvider(message.threadId, message.userId)
  updateCached(provider, (thread) => ({ ...thread, messages: withMessage(thread.messages, message) }))
  void queryClient.invalidateQueries({ queryKey: provider.queryKey })
}

/** Whether support has replied and waits for the user. Support closes inquiries that the user does not continue. */
export const shouldShowAutoCloseNotice = ({ thread, messages }: QaThreadWithMessages): boolean =>
  !isResolved(thread) && messages.at(-1)?.isAdminMessage === true
