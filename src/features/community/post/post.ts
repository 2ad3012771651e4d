import { queryOptions } from '@tanstack/react-query'

import { rpc, query, queryClient } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { currentUserId } from '#/backend/session'
import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { int, nullable, record, text, type RecordOf } from '#/core/record'
import { PostModel } from '#/models/post'

import { fetchBlockFilter } from '../blocked-users'
import { removePostFromLists } from '../posts/post-actions'
import { updateCountsInLists } from '../posts/post-counts'

const PostFile = record('PostFile', { fileName: text, filePath: text, fileSize: nullable(int) })
export type PostFile = RecordOf<typeof PostFile>

export interface OpenPost extends PostModel {
  readonly files: readonly PostFile[]
}

const columns =
  '*,boards!inner(*),user_profiles!posts_user_id_fkey(nickname,avatar_url,created_at,updated_at,deleted_at),post_reports!left(post_id),post_scraps!left(user_id)'

/** Far more than any real post has. A post with thousands of files would freeze the page of its readers. */
const MAX_FILES = 100

/** Never rejects: a post can be read without its files. */
async function fetchFiles(postId: string): Promise<readonly PostFile[]> {
  try {
    const rows = await query((db) =>
      db.from('post_attachments').select('file_name,file_path,file_size').eq('post_id', postId).limit(MAX_FILES),
    )
    return parseRows(rows, PostFile.fromJson)
  } catch (error) {
    logger.error('Fetching the files of a post failed', error)
    return []
  }
}

/** Older versions stored plain text, or the list of operations in an object. Returns null for invalid content. */
function contentOf(stored: unknown): unknown {
  if (typeof stored === 'string') return [{ insert: stored }]
  const content = isJsonObject(stored) ? stored.ops : stored
  return Array.isArray(content) ? content : null
}

async function fetchPost(postId: string, userId: string | null): Promise<OpenPost | null> {
  const [isNotBlocked, files, row] = await Promise.all([
    fetchBlockFilter(),
    fetchFiles(postId),
    query((db) => db.from('posts').select(columns).eq('post_id', postId).is('post_reports', null).maybeSingle()),
  ])
  if (!row) return null
  const isScraped = row.post_scraps.some((scrap: { user_id: string }) => scrap.user_id === userId)
  const post = PostModel.fromJson({ ...row, content: contentOf(row.content), is_scraped: isScraped })
  return isNotBlocked(post) ? { ...post, files } : null
}

/** Whether the post is on screen. Signing in there changes the query key, and must not count as another view. */
const isOpen = (postId: string) =>
  queryClient.getQueriesData({ queryKey: ['postProvider', postId] }).some(([, post]) => post !== undefined)

/** Runs in the background and never throws: the reader gets the post in any case. */
function countView(postId: string): void {
  rpc('increment_view_count', { post_id_param: postId }).catch((error: unknown) =>
    logger.warning('increment_view_count failed', error),
  )
}

/**
 * A post, even if it is deleted. Null if it does not exist or the user must not see it, for example after reporting it.
 * Opening a post counts as a view, a refetch does not.
 */
export const postProvider = (postId: string, userId = currentUserId()) =>
  queryOptions({
    queryKey: ['postProvider', postId, userId],
    async queryFn() {
      const isFirstView = !isOpen(postId)
      const post = await fetchPost(postId, userId)
      if (!post || post.deletedAt) removePostFromLists(postId)
      if (!post) return null
      if (isFirstView) countView(postId)
      const counts = { viewCount: (post.viewCount ?? 0) + (isFirstView ? 1 : 0), replyCount: post.replyCount }
      updateCountsInLists(postId, () => counts)
      return { ...post, ...counts }
    },
  })
