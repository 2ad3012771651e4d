import { infiniteQueryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { formatDateTime, toUtc } from '#/core/date-time'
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

function readListed(row: Readonly<Record<string, unknown>>): ListedThread {
  const messages = row.qna_messages as readonly { readonly qna_attachments: readonly object[] }[]
  const files = messages.flatMap(({ qna_attachments }) => qna_attachments.map(QnaAttachment.fromJson))
  const [firstFile] = files.sort((a, b) => a.createdAt.micros - b.createdAt.micros)
  return { thread: readThread(row), firstFile }
}

async function fetchPage(userId: string, last: QnaThread | null): Promise<readonly ListedThread[]> {
  const rows = await query((db) => {
    const threads = db
      .from('qna_threads')
      .select('*,qna_messages(qna_attachments(*))')
      .eq('user_id', userId)
      .order('created_at', { ascending: false })
      .order('id', { ascending: false })
      .limit(PAGE)
    if (!last) return threads
    const time = formatDateTime(toUtc(last.createdAt))
    return threads.or(`created_at.lt.${time},and(created_at.eq.${time},id.lt.${last.id})`)
  })
  return rows.map(readListed)
}

/** What a person has asked the operators, the newest first. */
export const threadListProvider = (userId: string | null) =>
  infiniteQueryOptions({
    queryKey: ['threadListProvider', userId],
    queryFn: ({ pageParam }) => (userId === null ? [] : fetchPage(userId, pageParam)),
    initialPageParam: null as QnaThread | null,
    getNextPageParam: (page) => (page.length < PAGE ? null : page.at(-1)?.thread),
  })
