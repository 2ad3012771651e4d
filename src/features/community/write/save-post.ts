import { isUniqueViolation, query, queryClient, writeAndVerify } from '#/backend'
import { uploadFile } from '#/backend/object-store'
import { parseRows } from '#/backend/parse-rows'
import { isSameJson, type JsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'

import { COMMUNITY_LISTS } from '../lists'
import { checkContentModeration } from '../moderation'

export interface NewPost {
  /** Stays the same until the post is saved, so that another try stores it only once. */
  readonly postId: string
  /** Who has written it: somebody else may have signed in meanwhile. */
  readonly userId: string | null
  readonly boardId: string | null
  readonly title: string
  readonly content: readonly JsonObject[]
  /** What moderation reads beside the title. */
  readonly plainText: string
  readonly files: readonly File[]
  readonly isAnonymous: boolean
  /** Stays a draft, which only its author sees. */
  readonly isTemporary: boolean
  /** Hears how much of each file has been sent, in their order. */
  readonly onProgress: (file: number, sent: number) => void
}

/** Whether a file of that name and size belongs to the post already: an earlier try may have got through. */
async function findAttached(postId: string): Promise<(file: File) => boolean> {
  const rows = await query((db) => db.from('post_attachments').select('file_name,file_size').eq('post_id', postId))
  const attached = parseRows(rows, (row) => row)
  return ({ name, size }) => attached.some(({ file_name, file_size }) => file_name === name && file_size === size)
}

async function attachFiles({ postId, files, onProgress }: NewPost): Promise<void> {
  if (files.length === 0) return
  const isAttached = await findAttached(postId)
  const uploads = files.map(async (file, index) => {
    if (isAttached(file)) return []
    const path = await uploadFile('post/attachments', file, { onProgress: (sent) => onProgress(index, sent) })
    const type = file.name.split('.').at(-1)
    return [{ post_id: postId, file_name: file.name, file_path: path, file_type: type, file_size: file.size }]
  })
  const rows = (await Promise.all(uploads)).flat()
  if (rows.length > 0) await query((db) => db.from('post_attachments').insert(rows))
}

/** Removes what nobody but its author sees: under what is published, others may have written. */
const removeDraft = (postId: string, signal?: AbortSignal) =>
  query((db) => {
    const removal = db.from('posts').delete().eq('post_id', postId).or('is_temporary.eq.true,deleted_at.not.is.null')
    return signal ? removal.abortSignal(signal) : removal
  })

/** What was stored of a post that does not stand goes again, as far as the backend can be reached. */
async function rollBack(postId: string): Promise<void> {
  try {
    await withTimeout(5_000, (signal) => removeDraft(postId, signal), 'The draft was not taken back in time')
  } catch (error) {
    logger.error('A draft of a post that was not saved stays behind', error)
  }
}

/** The words that stand before everybody's eyes. */
const findPublished = (postId: string) =>
  query((db) =>
    db
      .from('posts')
      .select('title,content')
      .eq('post_id', postId)
      .eq('is_temporary', false)
      .is('deleted_at', null)
      .maybeSingle(),
  )

/** In place of what an earlier try has left behind; false when that one has got through after all. */
async function insertDraft(postId: string, words: object): Promise<boolean> {
  const store = () => query((db) => db.from('posts').insert<object>({ ...words, post_id: postId, is_temporary: true }))
  try {
    await store()
  } catch (error) {
    if (!isUniqueViolation(error)) throw error
    if (await findPublished(postId)) return false
    await removeDraft(postId)
    await store()
  }
  return true
}

const change = ({ postId, title, content }: NewPost, values: object) =>
  writeAndVerify(
    () => query((db) => db.from('posts').update(values).eq('post_id', postId).select('post_id').single()),
    async () => {
      const published = await findPublished(postId)
      return published?.title === title && isSameJson(published.content, content)
    },
  )

/**
 * Saves a post; false when its words may not be published. It is a draft until its files are up and its words were
 * read, so that whatever is cut off leaves nothing half done before everybody's eyes.
 */
export async function savePost(post: NewPost): Promise<boolean> {
  const { postId, userId, boardId, title, content, plainText, isAnonymous, isTemporary } = post
  const words = { title, content, is_anonymous: isAnonymous, board_id: boardId }
  try {
    const [moderation, insertion] = await Promise.allSettled([
      checkContentModeration(`${title}\n${plainText}`),
      insertDraft(postId, { ...words, user_id: userId }),
    ])
    if (insertion.status === 'rejected') throw insertion.reason
    if (moderation.status === 'rejected') throw moderation.reason
    if (!moderation.value) {
      await rollBack(postId)
      return false
    }
    await attachFiles(post)
    const isDraft = insertion.value
    // What was published unheard takes the words that have been changed since.
    if (!isDraft || !isTemporary) await change(post, { ...(!isDraft && words), is_temporary: isTemporary })
  } catch (error) {
    await rollBack(postId)
    throw error
  }
  void queryClient.invalidateQueries({ queryKey: [COMMUNITY_LISTS] })
  return true
}
