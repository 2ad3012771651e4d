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

/** A comment with what the reader has done with it. */
export function commentFromRow(row: CommentRow, userId = currentUserId()): CommentModel {
  const likes = row.comment_likes ?? []
  const { content, locale, is_blinded_by_admin, deleted_at } = row
  return CommentModel.fromJson({
    ...row,
    post: row.post ?? { post_id: row.post_id },
    // Older applications stored the words alone.
    content: typeof content === 'string' ? { [locale ?? 'ko']: content } : content,
    // Under a post that is hidden, the words are missing without another mark.
    is_blinded_by_admin: is_blinded_by_admin || (!content && !deleted_at),
    is_liked_by_me: likes.some((like) => like.user_id === userId && like.deleted_at === null),
    is_reported_by_me: (row.comment_reports ?? []).length > 0,
  })
}

/** What was said about a post itself, without the people whom the reader has blocked. */
const commentsOf = (db: PostgrestClient, postId: string, blocked: string) =>
  db.from('comments').select(columns).eq('post_id', postId).is('parent_comment_id', null).not('user_id', 'in', blocked)

/** Puts the replies under what they answer, without those of blocked people. */
async function withReplies(comments: readonly CommentModel[], isHeard: IsNotBlocked) {
  if (comments.length === 0) return comments
  const ids = comments.map(({ commentId }) => commentId)
  const rows = await query((db) =>
    db.from('comments').select(columns).in('parent_comment_id', ids).order('created_at', { ascending: false }),
  )
  const replies = parseValidRows(rows, (row) => commentFromRow(row)).filter(isHeard)
  return comments.map((comment) => ({
    ...comment,
    children: replies.filter(({ parentCommentId }) => parentCommentId === comment.commentId),
  }))
}

/** All comments of a post, the newest first, each before its replies. */
export const commentsProvider = (postId: string, userId = currentUserId()) => ({
  ...communityList({
    queryKey: ['comments', postId, userId],
    select: (db, blocked) => commentsOf(db, postId, blocked),
    orderedBy: 'created_at',
    id: 'comment_id',
    read: (row) => commentFromRow(row, userId),
    complete: withReplies,
  }),
  select: eachBeforeItsReplies,
})

const eachBeforeItsReplies = ({ pages, pageParams }: Pages<CommentModel>) => ({
  pageParams,
  pages: pages.map(({ rows }) => rows.flatMap((comment) => [comment, ...(comment.children ?? [])])),
})

const PREVIEW = 3

/** The newest comments under a post, without what is gone or reported. */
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
