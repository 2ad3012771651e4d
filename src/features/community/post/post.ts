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

/** A post as it is read, with the files that belong to it. */
export interface OpenPost extends PostModel {
  readonly files: readonly PostFile[]
}

const columns =
  '*,boards!inner(*),user_profiles!posts_user_id_fkey(nickname,avatar_url,created_at,updated_at,deleted_at),post_reports!left(post_id),post_scraps!left(user_id)'

/** More than anybody means to attach: a page full of them would keep its readers waiting. */
const MAX_FILES = 100

/** Without its files a post can still be read. */
async function fetchFiles(postId: string): Promise<readonly PostFile[]> {
  try {
    const rows = await query((db) =>
      db.from('post_attachments').select('file_name,file_path,file_size').eq('post_id', postId).limit(MAX_FILES),
    )
    return parseRows(rows, PostFile.fromJson)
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
  const [isHeard, files, row] = await Promise.all([
    fetchBlockFilter(),
    fetchFiles(postId),
    query((db) => db.from('posts').select(columns).eq('post_id', postId).is('post_reports', null).maybeSingle()),
  ])
  if (!row) return null
  const isScraped = row.post_scraps.some((scrap: { user_id: string }) => scrap.user_id === userId)
  const post = PostModel.fromJson({ ...row, content: contentOf(row.content), is_scraped: isScraped })
  return isHeard(post) ? { ...post, files } : null
}

/** Also for whoever has just signed in over it. */
const isOpen = (postId: string) =>
  queryClient.getQueriesData({ queryKey: ['postProvider', postId] }).some(([, post]) => post !== undefined)

/** Nobody waits for that, or goes without the post because it fails. */
function countView(postId: string): void {
  rpc('increment_view_count', { post_id_param: postId }).catch((error: unknown) =>
    logger.warning('A view was not counted', error),
  )
}

/** One post, also a deleted one; `null` when there is none for this person. Opened, it counts a view; read again, none. */
export const postProvider = (postId: string, userId = currentUserId()) =>
  queryOptions({
    queryKey: ['postProvider', postId, userId],
    async queryFn() {
      const isFirstLook = !isOpen(postId)
      const post = await fetchPost(postId, userId)
      if (!post || post.deletedAt) removePostFromLists(postId)
      if (!post) return null
      if (isFirstLook) countView(postId)
      const counts = { viewCount: (post.viewCount ?? 0) + (isFirstLook ? 1 : 0), replyCount: post.replyCount }
      updateCountsInLists(postId, () => counts)
      return { ...post, ...counts }
    },
  })
