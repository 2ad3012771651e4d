import { BackendError, query, queryClient, writeOrFind } from '#/backend'
import { uploadFile } from '#/backend/object-store'
import { isSameJson, type JsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { withTimeLimit } from '#/core/time-limit'

import { LISTS } from '../lists'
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

async function attachFiles({ postId, files, onProgress }: NewPost): Promise<void> {
  if (files.length === 0) return
  const rows = await Promise.all(
    files.map(async (file, index) => ({
      post_id: postId,
      file_name: file.name,
      file_path: await uploadFile('post/attachments', file, { onProgress: (sent) => onProgress(index, sent) }),
      file_type: file.name.split('.').at(-1),
      file_size: file.size,
    })),
  )
  await query((db) => db.from('post_attachments').insert(rows))
}

const remove = (postId: string, signal?: AbortSignal) =>
  query((db) => {
    const removal = db.from('posts').delete().eq('post_id', postId)
    return signal ? removal.abortSignal(signal) : removal
  })

/** What was stored of a post that does not stand goes again, as far as the backend can be reached. */
async function rollBack(postId: string): Promise<void> {
  try {
    await withTimeLimit(5_000, (signal) => remove(postId, signal), 'The draft was not taken back in time')
  } catch (error) {
    logger.error('A draft of a post that was not saved stays behind', error)
  }
}

/** Whether the post stands before everybody's eyes as it is. */
async function isPublished({ postId, title, content }: NewPost): Promise<boolean> {
  const row = await query((db) =>
    db
      .from('posts')
      .select('title,content')
      .eq('post_id', postId)
      .eq('is_temporary', false)
      .is('deleted_at', null)
      .maybeSingle(),
  )
  return row?.title === title && isSameJson(row.content, content)
}

/** In place of what an earlier try has left behind; false when that one has got through after all. */
async function insert(post: NewPost, row: object): Promise<boolean> {
  const store = () => query((db) => db.from('posts').insert<object>(row))
  try {
    await store()
  } catch (error) {
    if (!(error instanceof BackendError) || error.code !== '23505') throw error
    if (await isPublished(post)) return false
    await remove(post.postId)
    await store()
  }
  return true
}

const publish = (post: NewPost) =>
  writeOrFind(
    () =>
      query((db) =>
        db.from('posts').update({ is_temporary: false }).eq('post_id', post.postId).select('post_id').single(),
      ),
    () => isPublished(post),
  )

/**
 * Saves a post; false when its words may not be published. It is a draft until its files are up and its words were
 * read, so that whatever is cut off leaves nothing half done before everybody's eyes.
 */
export async function savePost(post: NewPost): Promise<boolean> {
  const { postId, userId, boardId, title, content, plainText, isAnonymous, isTemporary } = post
  const row = {
    post_id: postId,
    board_id: boardId,
    user_id: userId,
    title,
    content,
    is_anonymous: isAnonymous,
    is_temporary: true,
  }
  try {
    const [moderation, insertion] = await Promise.allSettled([
      checkContentModeration(`${title}\n${plainText}`),
      insert(post, row),
    ])
    if (insertion.status === 'rejected') throw insertion.reason
    if (insertion.value) {
      if (moderation.status === 'rejected') throw moderation.reason
      if (!moderation.value) {
        await rollBack(postId)
        return false
      }
      await attachFiles(post)
      if (!isTemporary) await publish(post)
    }
  } catch (error) {
    await rollBack(postId)
    throw error
  }
  void queryClient.invalidateQueries({ queryKey: [LISTS] })
  return true
}
