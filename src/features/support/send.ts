// Sends inquiries and their messages. A retry looks up what earlier attempts have stored, so nothing is stored twice.

import { query, writeAndVerify } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { serverNow } from '#/backend/server-clock'
import { currentUserId } from '#/backend/session'
import { uploadToBucket } from '#/backend/storage'
import { formatDateTime } from '#/core/date-time'
import { formDraft } from '#/features/account'
import { QnaMessage } from '#/models/support'

import { BUCKET } from './files/attachments'
import { messageForm, type InquiryValues, type SentThread } from './inquiry-drafts'
import { addMessage } from './thread/thread'
import { uploadsProvider } from './uploads'

type Row = Readonly<Record<string, string | number | null>>

interface StoredRow {
  readonly id: number
  readonly created_at: string
}

const isSameRow = (a: Row, b: Row) => Object.entries(a).every(([column, value]) => b[column] === value)

/** Server time before a write, for `findStored`. 3 s earlier, because `serverNow` can be wrong by about a second. */
const lookupStart = () => formatDateTime({ micros: serverNow().micros - 3_000_000, isUtc: true })

/** Looks up a row whose response was lost, among those created after `since`. Undefined if it was not stored. */
async function findStored(table: string, row: Row, since: string): Promise<StoredRow | undefined> {
  const rows = await query((db) =>
    db
      .from(table)
      .select('*')
      .eq('user_id', row.user_id)
      .gte('created_at', since)
      .order('id', { ascending: false })
      .limit(20),
  )
  return parseRows(rows, (stored: Row) => stored).find((stored) => isSameRow(row, stored)) as StoredRow | undefined
}

async function insert(table: string, row: Row, since: string): Promise<StoredRow> {
  let stored: StoredRow | undefined
  await writeAndVerify(
    async () => (stored = await query((db) => db.from(table).insert<object>(row).select('id,created_at').single())),
    async () => (stored = await findStored(table, row, since)) !== undefined,
  )
  return stored!
}

interface PendingMessage {
  readonly row: Row
  readonly since: string
  readonly files: readonly File[]
  stored?: StoredRow | undefined
  /** The field no longer contains the text. If the user writes the same again, it is another message. */
  isTextCleared?: boolean
}

/** By thread id: the message that is not yet stored with all its files. A retry continues it. */
const pendingMessages = new Map<number, PendingMessage>()

/** Rows of `qna_attachments` for the files that are uploaded. A retry does not upload them again. */
const uploadedFiles = new WeakMap<File, Row>()

/**
 * Whether the user is sending the earlier message again. With another text it is a new message. Without a text it is a
 * retry if the earlier message had one of the files: its text was stored, and the form then contains only the files.
 */
const isRetry = (row: Row, files: readonly File[], earlier: PendingMessage) =>
  (isSameRow(row, earlier.row) && !(earlier.isTextCleared && row.content)) ||
  (row.content === '' && files.some((file) => earlier.files.includes(file)))

interface Message {
  readonly threadId: number
  readonly content: string
  readonly files: readonly File[]
}

/** Stores the message without its files. `since` is set if an attempt before a restart may have stored it. */
async function storeText(
  userId: string,
  { threadId, content, files }: Message,
  since?: string,
): Promise<Row & StoredRow> {
  const row = { thread_id: threadId, user_id: userId, content }
  const earlier: PendingMessage | undefined =
    pendingMessages.get(threadId) ?? (since === undefined ? since : { row, since, files })
  if (earlier && isRetry(row, files, earlier)) {
    earlier.stored ??= await findStored('qna_messages', earlier.row, earlier.since)
    if (earlier.stored) return { ...earlier.row, ...earlier.stored }
  }
  const message: PendingMessage = { row, since: lookupStart(), files }
  pendingMessages.set(threadId, message)
  message.stored = await insert('qna_messages', row, message.since)
  return { ...row, ...message.stored }
}

async function uploadFile(file: File, folder: string, onProgress: (sent: number) => void): Promise<Row> {
  const extension = /\.[^.]*$/.exec(file.name)?.[0] ?? ''
  const name = crypto.randomUUID().replaceAll('-', '') + extension
  await uploadToBucket(BUCKET, `${folder}/${name}`, file, { onProgress })
  return { file_name: name, file_path: `${folder}/${name}`, file_type: file.type || null, file_size: file.size }
}

/** Uploads sequentially: in parallel, files on a slow connection would all time out. */
async function uploadFiles(
  files: readonly File[],
  folder: string,
  onProgress: (sent: number) => void,
): Promise<readonly Row[]> {
  const total = files.reduce((sum, { size }) => sum + size, 0)
  let done = 0
  const rows: Row[] = []
  for (const file of files) {
    const row =
      uploadedFiles.get(file) ??
      (await uploadFile(file, folder, (sent) => onProgress((done + sent * file.size) / total)))
    uploadedFiles.set(file, row)
    rows.push(row)
    done += file.size
  }
  return rows
}

async function attach(messageId: number, rows: readonly Row[]): Promise<void> {
  const findMissing = async () => {
    const stored = await query((db) => db.from('qna_attachments').select('file_path').eq('message_id', messageId))
    const paths = parseRows(stored, ({ file_path }) => file_path)
    return rows.filter(({ file_path }) => !paths.includes(file_path))
  }
  const missing = await findMissing()
  if (missing.length === 0) return
  await writeAndVerify(
    () => query((db) => db.from('qna_attachments').insert(missing.map((row) => ({ message_id: messageId, ...row })))),
    async () => (await findMissing()).length === 0,
  )
}

interface SendOptions {
  readonly since?: string | undefined
  readonly isQuestion?: boolean
  /** Called when the text is stored and only files are left to send. */
  readonly onTextStored?: () => void
}

async function storeMessage(
  userId: string,
  message: Message,
  { since, isQuestion = false, onTextStored }: SendOptions,
): Promise<true> {
  const { threadId, files } = message
  const stored = await storeText(userId, message, since)
  if (onTextStored) {
    onTextStored()
    pendingMessages.get(threadId)!.isTextCleared = true
  }
  const { id, created_at } = stored
  const withFiles = (rows: readonly Row[]) =>
    QnaMessage.fromJson({
      ...stored,
      is_admin_message: false,
      qna_attachments: rows.map((row, index) => ({ ...row, id: index, message_id: id, created_at })),
    })
  const showProgress = (sent: number) =>
    uploadsProvider.setState({ [threadId]: { message: withFiles([]), sent, isQuestion } })
  let attached: readonly Row[] = []
  try {
    if (files.length > 0) {
      showProgress(0)
      const rows = await uploadFiles(files, `qna/${userId}/${id}`, showProgress)
      await attach(id, rows)
      attached = rows
    }
    pendingMessages.delete(threadId)
  } finally {
    if (stored.content || attached.length > 0) addMessage(withFiles(attached))
    uploadsProvider.setState({ [threadId]: undefined })
  }
  return true
}

function requireUserId(): string {
  const userId = currentUserId()
  if (userId === null) throw new Error('No user is signed in')
  return userId
}

/** Sends a message in an inquiry. Resolves to true once it is stored with all its files. */
export const sendMessage = (message: Message, onTextStored?: () => void): Promise<true> =>
  storeMessage(requireUserId(), message, { onTextStored })

/** Creates the inquiry, unless an earlier attempt did. Calls `save` first, so that a retry after a restart can find it. */
async function createThread(
  userId: string,
  { title, categoryCode, thread: earlier }: InquiryValues,
  save: (thread: SentThread) => Promise<void>,
): Promise<SentThread & { readonly id: number }> {
  const rowOf = (sent: Pick<SentThread, 'title' | 'categoryCode'>) => ({
    user_id: userId,
    title: sent.title,
    category_code: sent.categoryCode,
  })
  const id = earlier && (earlier.id ?? (await findStored('qna_threads', rowOf(earlier), earlier.since))?.id)
  if (earlier && id) return { ...earlier, id }
  const sent = { title, categoryCode, since: lookupStart(), id: null }
  await save(sent)
  return { ...sent, id: (await insert('qna_threads', rowOf(sent), sent.since)).id }
}

type Inquiry = InquiryValues & Pick<Message, 'files'>

/**
 * Sends a new inquiry. Resolves to true once its question is stored with all files. `save` stores the thread on the phone,
 * so that a retry does not create a second one, even after a restart.
 */
export async function sendInquiry(inquiry: Inquiry, save: (thread: SentThread) => Promise<void>): Promise<true> {
  const userId = requireUserId()
  const { content, files } = inquiry
  const thread = await createThread(userId, inquiry, save)
  await save(thread)
  const message = { threadId: thread.id, content, files }
  // The message field of this inquiry stays locked until its question is sent.
  const messageField = formDraft(userId, ...messageForm(thread.id))
  return messageField.send(() => storeMessage(userId, message, { since: inquiry.thread?.since, isQuestion: true }))
}
