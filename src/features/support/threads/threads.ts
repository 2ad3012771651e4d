import { query } from '#/backend'
import { listInPages, onePage, readPage, type Page, type RowPlace } from '#/backend/pages'
import { readEach } from '#/backend/read-each'
import { logger } from '#/core/logger'
import { QnaAttachment, QnaThread } from '#/models/support'

const PAGE = 20

interface ListedThread {
  readonly thread: QnaThread
  /** Stands for the inquiry in the list. */
  readonly firstFile: QnaAttachment | undefined
}

/** A thread that nobody has looked at may have no status yet. */
export const readThread = (row: Readonly<Record<string, unknown>>): QnaThread =>
  QnaThread.fromJson({ ...row, status: (typeof row.status === 'string' && row.status.trim()) || 'RECEIVED' })

/** The first file of each inquiry that has one. Without them the list can still be read. */
async function fetchFirstFiles(threadIds: readonly number[]): Promise<ReadonlyMap<number, QnaAttachment>> {
  try {
    const rows = await query((db) =>
      db
        .from('qna_attachments')
        .select('*,qna_messages!inner(thread_id)')
        .in('qna_messages.thread_id', threadIds)
        // Files that were sent together are of one moment.
        .order('created_at', { ascending: false })
        .order('id', { ascending: false }),
    )
    // Of one inquiry's files the last to be written stays: the oldest.
    return new Map(readEach(rows, (row) => [Number(row.qna_messages.thread_id), QnaAttachment.fromJson(row)]))
  } catch (error) {
    logger.error('The files of the inquiries are missing', error)
    return new Map()
  }
}

async function fetchPage(userId: string, after: RowPlace | null): Promise<Page<ListedThread>> {
  const wish = { order: { column: 'created_at', ascending: false }, after, size: PAGE }
  const rows = await query((db) => onePage(db.from('qna_threads').select('*').eq('user_id', userId), wish))
  const { rows: threads, next } = readPage(rows, wish, readThread)
  const files = await fetchFirstFiles(threads.map(({ id }) => id))
  return { rows: threads.map((thread) => ({ thread, firstFile: files.get(thread.id) })), next }
}

/** What a person has asked the operators, the newest first. */
export const threadListProvider = (userId: string | null) =>
  listInPages(['threadListProvider', userId], (after) =>
    userId === null ? { rows: [], next: null } : fetchPage(userId, after),
  )
