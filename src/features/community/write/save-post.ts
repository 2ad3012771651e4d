import { isUniqueViolation, query, queryClient, writeAndVerify } from '#/backend'
import { uploadFile } from '#/backend/object-store'
import { parseRows } from '#/backend/parse-rows'
import { isSameJson, type JsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'

import { COMMUNITY_LISTS } from '../lists'
import { checkContentModeration } from '../moderation'

export interface NewPost {
  /** The idempotency key: a retry with the same id does not store the post again. */
  readonly postId: string
  /** The author. If another user has signed in since, the backend rejects the post. */
  readonly userId: string | null
  readonly boardId: string | null
  readonly title: string
  readonly content: readonly JsonObject[]
  /** For the moderation. */
  readonly plainText: string
  readonly files: readonly File[]
  readonly isAnonymous: boolean
  /** Whether to save a draft, which only its author can see. */
  readonly isTemporary: boolean
  /** Receives the index of a file and its uploaded share, from 0 to 1. */
  readonly onProgress: (file: number, sent: number) => void
}

/** Returns a function that checks by name and size whether an earlier attempt has attached a file. */
async function attachedFileCheck(postId: string): Promise<(file: File) => boolean> {
  const rows = await query((db) => db.from('post_attachments').select('file_name,file_size').eq('post_id', postId))
  const attached = parseRows(rows, (row) => row)
  return ({ name, size }) => attached.some(({ file_name, file_size }) => file_name === name && file_size === size)
}

async function attachFiles({ postId, files, onProgress }: NewPost): Promise<void> {
  if (files.length === 0) return
  const isAttached = await attachedFileCheck(postId)
  const uploads = files.map(async (file, index) => {
    if (isAttached(file)) return []
    const path = await uploadFile('post/attachments', file, { onProgress: (sent) => onProgress(index, sent) })
    const type = file.name.split('.').at(-1)
    return [{ post_id: postId, file_name: file.name, file_path: path, file_type: type, file_size: file.size }]
  })
  const rows = (await Promise.all(uploads)).flat()
  if (rows.length > 0) await query((db) => db.from('post_attachments').insert(rows))
}

/** Deletes the post only if it is a draft or soft-deleted. A published one may have comments of other users. */
const removeDraft = (postId: string, signal?: AbortSignal) =>
  query((db) => {
    const removal = db.from('posts').delete().eq('post_id', postId).or('is_temporary.eq.true,deleted_at.not.is.null')
    return signal ? removal.abortSignal(signal) : removal
  })

/** Deletes the draft of a post that could not be saved. Never rejects. */
async function rollBack(postId: string): Promise<void> {
  try {
    await withTimeout(5_000, (signal) => removeDraft(postId, signal), 'Deleting the draft timed out')
  } catch (error) {
    logger.error('Deleting the draft of an unsaved post failed', error)
  }
}

/** Resolves to null if the post is not published. */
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

/**
 * Stores the post as a draft, and replaces the draft of an earlier attempt. Resolves to false if that attempt has
 * published the post, although its response was lost.
 */
async function insertDraft(postId: string, row: object): Promise<boolean> {
  const draft = { ...row, post_id: postId, is_temporary: true }
  const store = () => query((db) => db.from('posts').insert<object>(draft).select('post_id').single())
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

const updatePost = ({ postId, title, content }: NewPost, values: object) =>
  writeAndVerify(
    () => query((db) => db.from('posts').update(values).eq('post_id', postId).select('post_id').single()),
    async () => {
      const published = await findPublished(postId)
      return published?.title === title && isSameJson(published.content, content)
    },
  )

/**
 * Saves a post. Resolves to false if the moderation rejects its text. The post is a draft until its text is checked and
 * its files are uploaded, so that other users never see an incomplete one.
 */
export async function savePost(post: NewPost): Promise<boolean> {
  const { postId, userId, boardId, title, content, plainText, isAnonymous, isTemporary } = post
  const row = { title, content, is_anonymous: isAnonymous, board_id: boardId }
  try {
    const [moderation, insertion] = await Promise.allSettled([
      checkContentModeration(`${title}\n${plainText}`),
      insertDraft(postId, { ...row, user_id: userId }),
    ])
    if (insertion.status === 'rejected') throw insertion.reason
    if (moderation.status === 'rejected') throw moderation.reason
    if (!moderation.value) {
      await rollBack(postId)
      return false
    }
    await attachFiles(post)
    const isDraft = insertion.value
    // An earlier attempt has published the post if it is no draft. The user may have edited the form since.
    if (!isDraft || !isTemporary) await updatePost(post, { ...(!isDraft && row), is_temporary: isTemporary })
  } catch (error) {
    await rollBack(postId)
    throw error
  }
  void queryClient.invalidateQueries({ queryKey: [COMMUNITY_LISTS] })
  return true
}
