import { query } from '#/backend'
import { listInPages, onePage, readPage, type Page, type RowPlace } from '#/backend/pages'
import { logger } from '#/core/logger'
import { QnaThread, type QnaAttachment } from '#/models/support'

import { fetchMessages } from '../messages'
import { findQuestion } from '../unsent'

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

async function fetchPage(userId: string, after: RowPlace | null): Promise<Page<ListedThread>> {
  const wish = { order: { column: 'created_at', ascending: false }, after, size: PAGE }
  const rows = await query((db) => onePage(db.from('qna_threads').select('*').eq('user_id', userId), wish))
  const { rows: threads, next } = readPage(rows, wish, readThread)
  // Without what was said in them the list can still be read.
  const messages = await fetchMessages(threads.map(({ id }) => id)).catch((error: unknown) =>
    logger.error('The messages of the inquiries are missing', error),
  )
  const listed = threads.map((thread) => {
    const said = messages?.filter(({ threadId }) => threadId === thread.id)
    if (said) void findQuestion(userId, thread, said)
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
  listInPages(['threadListProvider', userId], (after) =>
    userId === null ? { rows: [], next: null } : fetchPage(userId, after),
  )
