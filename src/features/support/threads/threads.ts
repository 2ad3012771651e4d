import { query } from '#/backend'
import { infiniteList, selectPage, parsePage, type Page, type Cursor } from '#/backend/pagination'
import { logger } from '#/core/logger'
import { QnaThread, type QnaAttachment } from '#/models/support'

import { moveQuestionToThread } from '../inquiry-drafts'
import { fetchMessages } from '../messages'

const PAGE = 20

export interface ListedThread {
  readonly thread: QnaThread
  /** False if it has no message, because sending its question has failed. */
  readonly hasArrived: boolean
  /** The preview of the inquiry in the list. */
  readonly firstFile: QnaAttachment | undefined
}

/** A new inquiry may have no status yet. */
export const parseThread = (row: Readonly<Record<string, unknown>>): QnaThread =>
  QnaThread.fromJson({ ...row, status: (typeof row.status === 'string' && row.status.trim()) || 'RECEIVED' })

async function fetchPage(userId: string, after: Cursor | null): Promise<Page<ListedThread>> {
  const request = { order: { column: 'created_at', ascending: false }, after, size: PAGE }
  const rows = await query((db) => selectPage(db.from('qna_threads').select('*').eq('user_id', userId), request))
  const { rows: threads, next } = parsePage(rows, request, parseThread)
  // The list can be read without the messages.
  const messages = await fetchMessages(threads.map(({ id }) => id)).catch((error: unknown) =>
    logger.error('Fetching the messages of the inquiries failed', error),
  )
  const listed = threads.map((thread) => {
    const own = messages?.filter(({ threadId }) => threadId === thread.id)
    if (own) void moveQuestionToThread(userId, thread, own)
    return {
      thread,
      hasArrived: own?.length !== 0,
      firstFile: own?.flatMap(({ attachments }) => attachments)[0],
    }
  })
  return { rows: listed, next }
}

/** The user's inquiries, the newest first. */
export const threadListProvider = (userId: string | null) =>
  infiniteList(['threadListProvider', userId], (after) =>
    userId === null ? { rows: [], next: null } : fetchPage(userId, after),
  )
