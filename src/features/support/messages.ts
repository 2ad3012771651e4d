import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { QnaMessage } from '#/models/support'

/** The messages of the inquiries, the oldest first. */
export async function fetchMessages(threadIds: readonly number[]): Promise<readonly QnaMessage[]> {
  const rows = await query((db) =>
    db
      .from('qna_messages')
      .select('*,qna_attachments(*)')
      .in('thread_id', threadIds)
      .order('created_at')
      .order('id')
      .order('id', { referencedTable: 'qna_attachments' }),
  )
  // A message without text and files would be an empty bubble.
  return parseRows(rows, QnaMessage.fromJson).filter(({ content, attachments }) => content || attachments.length > 0)
}
