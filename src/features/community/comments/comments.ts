import type { PostgrestClient } from '@supabase/postgrest-js'
import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseValidRows } from '#/backend/parse-rows'
import { currentUserId } from '#/backend/session'
import { CommentModel } from '#/models/comment'

import type { IsNotBlocked } from '../blocked-users'
import { fetchFirstRows, communityList, COMMUNITY_LISTS, type Pages } from '../lists'

export const columns =
  '*,user_profiles!comments_user_id_fkey(nickname,avatar_url,created_at,updated_at,deleted_at),comment_reports!left(comment_id),comment_likes!left(user_id,deleted_at)'

interface CommentRow {
  readonly post_id?: unknown
  readonly post?: unknown
  readonly content?: unknown
  readonly locale?: string | null
  readonly is_blinded_by_admin?: boolean
  readonly deleted_at?: string | null
  readonly comment_reports?: readonly unknown[]
  readonly comment_likes?: readonly { readonly user_id: string; readonly deleted_at: string | null }[]
}

/** Parses a comment and adds whether the reader `userId` has liked or reported it. */
export function commentFromRow(row: CommentRow, userId = currentUserId()): CommentModel {
  const likes = row.comment_likes ?? []
  const { content, locale, is_blinded_by_admin, deleted_at } = row
  return CommentModel.fromJson({
    ...row,
    post: row.post ?? { post_id: row.post_id },
    // Older versions stored only the text.
    content: typeof content === 'string' ? { [locale ?? 'ko']: content } : content,
    // If the post is hidden, the backend sends its comments without their text, but does not set this field.
    is_blinded_by_admin: is_blinded_by_admin || (!content && !deleted_at),
    is_liked_by_me: likes.some((like) => like.user_id === userId && like.deleted_at === null),
    is_reported_by_me: (row.comment_reports ?? []).length > 0,
  })
}

/** Excludes replies and blocked authors. */
const commentsOf = (db: PostgrestClient, postId: string, blocked: string) =>
  db.from('comments').select(columns).eq('post_id', postId).is('parent_comment_id', null).not('user_id', 'in', blocked)

/** For all comments of a page together. Discussions have far fewer, but a flood of replies must not delay the page. */
const MAX_REPLIES = 300

/** Adds the replies to their comments, without those of blocked authors. */
async function withReplies(comments: readonly CommentModel[], isNotBlocked: IsNotBlocked) {
  if (comments.length === 0) return comments
  const ids = comments.map(({ commentId }) => commentId)
  const rows = await query((db) =>
    db
      .from('comments')
      .select(columns)
      .in('parent_comment_id', ids)
      .order('created_at', { ascending: false })
      .limit(MAX_REPLIES),
  )
  const replies = parseValidRows(rows, (row) => commentFromRow(row)).filter(isNotBlocked)
  return comments.map((comment) => ({
    ...comment,
    children: replies.filter(({ parentCommentId }) => parentCommentId === comment.commentId),
  }))
}

/** All comments of a post, the newest first. Each is followed by its replies. */
export const commentsProvider = (postId: string, userId = currentUserId()) => ({
  ...communityList({
    queryKey: ['comments', postId, userId],
    select: (db, blocked) => commentsOf(db, postId, blocked),
    orderedBy: 'created_at',
    id: 'comment_id',
    read: (row) => commentFromRow(row, userId),
    complete: withReplies,
  }),
  select: flattenReplies,
})

const flattenReplies = ({ pages, pageParams }: Pages<CommentModel>) => ({
  pageParams,
  pages: pages.map(({ rows }) => rows.flatMap((comment) => [comment, ...(comment.children ?? [])])),
})

const PREVIEW = 3

/** The newest comments of a post, without deleted and reported ones. */
export const commentPreviewProvider = (postId: string, userId = currentUserId()) =>
  queryOptions({
    queryKey: [COMMUNITY_LISTS, 'comments', postId, userId, 'preview'],
    queryFn: () =>
      fetchFirstRows(
        {
          select: (db, blocked) => commentsOf(db, postId, blocked).is('deleted_at', null).is('comment_reports', null),
          orderedBy: 'created_at',
          id: 'comment_id',
          read: (row) => commentFromRow(row, userId),
        },
        PREVIEW,
      ),
    select: (comments) =>
      comments.filter(({ deletedAt, isReportedByMe }) => !deletedAt && !isReportedByMe).slice(0, PREVIEW),
  })
