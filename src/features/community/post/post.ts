import { queryOptions } from '@tanstack/react-query'

import { callProcedure, query, queryClient } from '#/backend'
import { readEach } from '#/backend/read-each'
import { currentUserId } from '#/backend/session'
import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { int, nullable, record, text, type RecordOf } from '#/core/record'
import { PostModel } from '#/models/post'

import { fetchBlockedUsers } from '../blocked-users'
import { takePostOut } from '../posts/post-actions'
import { countInLists } from '../posts/post-counts'

const PostFile = record('PostFile', { fileName: text, filePath: text, fileSize: nullable(int) })
export type PostFile = RecordOf<typeof PostFile>

/** A post as it is read, with the files that belong to it. */
export interface OpenPost extends PostModel {
  readonly files: readonly PostFile[]
}

const columns =
  '*,boards!inner(*),user_profiles!posts_user_id_fkey(nickname,avatar_url,created_at,updated_at,deleted_at),post_reports!left(post_id),post_scraps!left(user_id)'

/** Without its files a post can still be read. */
async function fetchFiles(postId: string): Promise<readonly PostFile[]> {
  try {
    const rows = await query((db) =>
      db.from('post_attachments').select('file_name,file_path,file_size').eq('post_id', postId),
    )
    return readEach(rows, PostFile.fromJson)
  } catch (error) {
    logger.error('The files of a post are missing', error)
    return []
  }
}

/** Older applications stored plain words, or the list inside an object. Without readable words a post still has a title. */
function contentOf(stored: unknown): unknown {
  if (typeof stored === 'string') return [{ insert: stored }]
  const content = isJsonObject(stored) ? stored.ops : stored
  return Array.isArray(content) ? content : null
}

async function fetchPost(postId: string, userId: string | null): Promise<OpenPost | null> {
  const [blocked, files] = await Promise.all([fetchBlockedUsers(), fetchFiles(postId)])
  const row = await query((db) =>
    db.from('posts').select(columns).eq('post_id', postId).is('post_reports', null).maybeSingle(),
  )
  if (!row) return null
  const isScraped = row.post_scraps.some((scrap: { user_id: string }) => scrap.user_id === userId)
  const post = PostModel.fromJson({ ...row, content: contentOf(row.content), is_scraped: isScraped })
  if (!blocked.isHeard(post)) return null
  const { viewCount, replyCount } = post
  countInLists(postId, () => ({ viewCount, replyCount }))
  return { ...post, files }
}

/** Also for whoever has just signed in over it. */
const isOpen = (postId: string) =>
  queryClient.getQueriesData({ queryKey: ['postProvider', postId] }).some(([, post]) => post !== undefined)

/** A post can be read also when nobody has heard that it is. */
async function countView(postId: string): Promise<void> {
  try {
    await callProcedure('increment_view_count', { post_id_param: postId })
  } catch (error) {
    logger.warning('A view was not counted', error)
  }
}

/** One post, also a deleted one; `null` when there is none for this person. Opened, it counts a view; read again, none. */
export const postProvider = (postId: string, userId = currentUserId()) =>
  queryOptions({
    queryKey: ['postProvider', postId, userId],
    async queryFn() {
      if (!isOpen(postId)) await countView(postId)
      const post = await fetchPost(postId, userId)
      if (!post || post.deletedAt) takePostOut(postId)
      return post
    },
  })
