import { query } from '#/backend'
import { infiniteList, selectPage, parsePage, type Page, type Cursor } from '#/backend/pagination'
import { logger } from '#/core/logger'
import { QnaThread, type QnaAttachment } from '#/models/support'

import { moveQuestionToThread } from '../inquiry-drafts'
import { fetchMessages } from '../messages'

const PAGE = 20

export interface ListedThread {
  readonly thread: QnaThread
  /** Whether anything has been said in it. */
  readonly hasArrived: boolean
  /** Stands for the inquiry in the list. */
  readonly firstFile: QnaAttachment | undefined
}

/** A thread that nobody has looked at may have no status yet. */
export const readThread = (row: Readonly<Record<string, unknown>>): QnaThread =>
  QnaThread.fromJson({ ...row, status: (typeof row.status === 'string' && row.status.trim()) || 'RECEIVED' })

async function fetchPage(userId: string, after: Cursor | null): Promise<Page<ListedThread>> {
  const request = { order: { column: 'created_at', ascending: false }, after, size: PAGE }
  const rows = await query((db) => selectPage(db.from('qna_threads').select('*').eq('user_id', userId), request))
  const { rows: threads, next } = parsePage(rows, request, readThread)
  // Without what was said in them the list can still be read.
  const messages = await fetchMessages(threads.map(({ id }) => id)).catch((error: unknown) =>
    logger.error('The messages of the inquiries are missing', error),
  )
  const listed = threads.map((thread) => {
    const said = messages?.filter(({ threadId }) => threadId === thread.id)
    if (said) void moveQuestionToThread(userId, thread, said)
    return {
      thread,
      hasArrived: said?.length !== 0,
      firstFile: said?.flatMap(({ attachments }) => attachments)[0],
    }
  })
  return { rows: listed, next }
}

/** What a person has asked the operators, the newest first. */
export const threadListProvider = (userId: string | null) =>
  infiniteList(['threadListProvider', userId], (after) =>
    userId === null ? { rows: [], next: null } : fetchPage(userId, after),
  )
