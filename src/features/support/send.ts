import { query, writeAndVerify } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { serverNow, serverTimestamp } from '#/backend/server-clock'
import { currentUserId } from '#/backend/session'
import { uploadToBucket } from '#/backend/storage'
import { formatDateTime } from '#/core/date-time'
import { formDraft } from '#/features/account'
import { QnaMessage } from '#/models/support'

import { BUCKET } from './files/attachments'
import { messageForm, type InquiryValues } from './inquiry-drafts'
import { addMessage } from './thread/thread'

type Row = Readonly<Record<string, string | number | null>>

/** A row that was sent. Without an id it is open whether it has arrived. */
interface SentRow {
  readonly row: Row
  readonly since: string
  id?: number
}

/** What has become of a form so far. It stays with the form, so that another try goes on where the last one stopped. */
export interface Progress {
  thread?: SentRow
  message?: SentRow
  readonly files: Map<File, Row>
}

export const noProgress = (): Progress => ({ files: new Map() })

const isSameRow = (a: Row, b: Row) => Object.entries(a).every(([column, value]) => b[column] === value)

/** By the backend's clock, which this phone knows to the second. */
const aMomentAgo = () => formatDateTime({ micros: serverNow().micros - 3_000_000, isUtc: true })

/** Only the answer may have been lost: then the person's newest row is the one that was sent. */
async function findArrived(table: string, { row, since }: SentRow): Promise<number | undefined> {
  const rows = await query((db) =>
    db
      .from(table)
      .select('*')
      .eq('user_id', row.user_id)
      .gte('created_at', since)
      .order('id', { ascending: false })
      .limit(1),
  )
  return parseRows(rows, (newest: Row) => newest).find((newest) => isSameRow(row, newest))?.id as number | undefined
}

/** Stores a row unless it was stored before; answers its id. */
async function storeOnce(progress: Progress, step: 'thread' | 'message', row: Row): Promise<number> {
  const table = `qna_${step}s`
  const before = progress[step]
  if (before) before.id ??= await findArrived(table, before)
  // An inquiry that has been opened keeps its title; a text that was changed since is a message of its own.
  if (before?.id !== undefined && (step === 'thread' || isSameRow(row, before.row))) return before.id
  const sent: SentRow = { row, since: aMomentAgo() }
  progress[step] = sent
  await writeAndVerify(
    async () => {
      const { id } = await query((db) => db.from(table).insert<object>(row).select('id').single())
      sent.id = id as number
    },
    async () => (sent.id = await findArrived(table, sent)) !== undefined,
  )
  return sent.id!
}

/** Puts a file into its place; its row of the table is what remains to be written. */
async function storeAttachment(file: File, folder: string): Promise<Row> {
  const ending = /\.[^.]*$/.exec(file.name)?.[0] ?? ''
  const name = crypto.randomUUID().replaceAll('-', '') + ending
  await uploadToBucket(BUCKET, `${folder}/${name}`, file)
  return { file_name: name, file_path: `${folder}/${name}`, file_type: file.type || null, file_size: file.size }
}

async function attach(messageId: number, rows: readonly Row[]): Promise<void> {
  const findMissing = async () => {
    const stored = await query((db) => db.from('qna_attachments').select('file_path').eq('message_id', messageId))
    const there = parseRows(stored, ({ file_path }) => file_path)
    return rows.filter(({ file_path }) => !there.includes(file_path))
  }
  const missing = await findMissing()
  if (missing.length === 0) return
  await writeAndVerify(
    () => query((db) => db.from('qna_attachments').insert(missing.map((row) => ({ message_id: messageId, ...row })))),
    async () => (await findMissing()).length === 0,
  )
}

interface Message {
  readonly threadId: number
  readonly content: string
  readonly files: readonly File[]
}

function author(): string {
  const userId = currentUserId()
  if (userId === null) throw new Error('Nobody is signed in')
  return userId
}

/** Stores a message with its files, and answers it as the backend will. */
async function storeMessage(progress: Progress, userId: string, message: Message): Promise<QnaMessage> {
  const { threadId, content, files } = message
  const row = { thread_id: threadId, user_id: userId, content }
  const messageId = await storeOnce(progress, 'message', row)
  // One after the other: together they would share a slow connection and all time out.
  for (const file of files) {
    if (progress.files.has(file)) continue
    progress.files.set(file, await storeAttachment(file, `qna/${userId}/${messageId}`))
  }
  const attachments = files.map((file) => progress.files.get(file)!)
  if (files.length > 0) await attach(messageId, attachments)
  const created_at = serverTimestamp()
  return QnaMessage.fromJson({
    ...row,
    id: messageId,
    created_at,
    is_admin_message: false,
    qna_attachments: attachments.map((file, index) => ({ ...file, id: index, message_id: messageId, created_at })),
  })
}

/** Writes into an inquiry; true once the message is there. */
export async function sendMessage(progress: Progress, message: Message, userId = author()): Promise<true> {
  addMessage(await storeMessage(progress, userId, message))
  return true
}

type Inquiry = InquiryValues & Pick<Message, 'files'>

/** Opens an inquiry with its first message; true once both are there. */
export async function sendInquiry(progress: Progress, inquiry: Inquiry): Promise<true> {
  const userId = author()
  const { title, categoryCode, content, files } = inquiry
  const threadId = await storeOnce(progress, 'thread', { user_id: userId, title, category_code: categoryCode })
  // Whoever looks at the inquiry meanwhile waits for its question there.
  const form = formDraft(userId, ...messageForm(threadId))
  return form.send(() => sendMessage(progress, { threadId, content, files }, userId))
}
