import { infiniteQueryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { formatDateTime, toUtc } from '#/core/date-time'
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
        .order('created_at', { ascending: false }),
    )
    // Of one inquiry's files the last to be written stays: the oldest.
    return new Map(rows.map((row) => [Number(row.qna_messages.thread_id), QnaAttachment.fromJson(row)]))
  } catch (error) {
    logger.error('The files of the inquiries are missing', error)
    return new Map()
  }
}

async function fetchPage(userId: string, last: QnaThread | null): Promise<readonly ListedThread[]> {
  const rows = await query((db) => {
    const threads = db
      .from('qna_threads')
      .select('*')
      .eq('user_id', userId)
      .order('created_at', { ascending: false })
      .order('id', { ascending: false })
      .limit(PAGE)
    if (!last) return threads
    const time = formatDateTime(toUtc(last.createdAt))
    return threads.or(`created_at.lt.${time},and(created_at.eq.${time},id.lt.${last.id})`)
  })
  const threads = rows.map(readThread)
  const files = await fetchFirstFiles(threads.map(({ id }) => id))
  return threads.map((thread) => ({ thread, firstFile: files.get(thread.id) }))
}

/** What a person has asked the operators, the newest first. */
export const threadListProvider = (userId: string | null) =>
  infiniteQueryOptions({
    queryKey: ['threadListProvider', userId],
    queryFn: ({ pageParam }) => (userId === null ? [] : fetchPage(userId, pageParam)),
    initialPageParam: null as QnaThread | null,
    getNextPageParam: (page) => (page.length < PAGE ? null : page.at(-1)?.thread),
  })
