import { query, queryClient } from '#/backend'
import { refetchAllPages } from '#/backend/pagination'
import { parseRows } from '#/backend/parse-rows'
import { serverNow, serverTimestamp } from '#/backend/server-clock'
import { currentUserId } from '#/backend/session'
import { formatDateTime, toUtc } from '#/core/date-time'
import type { CommentModel } from '#/models/comment'

import { updateListsAfterWrite, refetchShortLists, removeFromLists } from '../lists'
import { addToCommentCount } from '../posts/post-counts'
import { sendReport } from '../report/reports'
import { columns, commentFromRow, commentsProvider } from './comments'

/** Changes a comment wherever it stands, also as a reply. */
export function changeComment(commentId: string, change: (comment: CommentModel) => Partial<CommentModel>): void {
  const changed = (comments: readonly CommentModel[]): readonly CommentModel[] =>
    comments.map((comment) => {
      if (comment.commentId === commentId) return { ...comment, ...change(comment) }
      return comment.children?.length ? { ...comment, children: changed(comment.children) } : comment
    })
  updateListsAfterWrite(['comments'], changed)
}

async function storeLike(commentId: string, isLiked: boolean): Promise<void> {
  const like = { comment_id: commentId, user_id: currentUserId(), deleted_at: isLiked ? null : serverTimestamp() }
  await query((db) => db.from('comment_likes').upsert(like, { onConflict: 'comment_id,user_id' }))
}

/** Likes a comment, or no longer. The count changes at once, and back when that was not stored. */
export async function likeComment({ commentId }: CommentModel, isLiked: boolean): Promise<void> {
  const count = (isLikedByMe: boolean) =>
    changeComment(commentId, ({ likes }) => ({ isLikedByMe, likes: likes + (isLikedByMe ? 1 : -1) }))
  count(isLiked)
  try {
    await storeLike(commentId, isLiked)
  } catch (error) {
    count(!isLiked)
    throw error
  }
}

/** Takes back what a person has said; the replies to it stay. */
export async function deleteComment({ commentId, parentCommentId, post }: CommentModel): Promise<void> {
  const deletedAt = serverNow()
  // Asking for the row tells when the backend has refused without a word.
  await query((db) =>
    db
      .from('comments')
      .update({ deleted_at: formatDateTime(toUtc(deletedAt)) })
      .eq('comment_id', commentId)
      .select('comment_id')
      .single(),
  )
  changeComment(commentId, () => ({ deletedAt }))
  if (parentCommentId) changeComment(parentCommentId, ({ replies }) => ({ replies: Math.max(0, replies - 1) }))
  if (post) {
    addToCommentCount(post.postId, -1)
    refetchShortLists(['comments', post.postId])
  }
  removeFromLists<CommentModel>(['myComments'], (comment) => comment.commentId === commentId)
}

/** From then on only a notice stands there for who has reported it. */
export async function reportComment(comment: CommentModel, reason: string, blocksAuthor: boolean): Promise<void> {
  const { commentId, userId } = comment
  await sendReport({ item: 'comment', id: commentId, authorId: userId, reason, blocksAuthor })
  changeComment(commentId, () => ({ isReportedByMe: true }))
  refetchShortLists(['comments'])
}

interface NewComment {
  /** Made for each text, so that another try stores it only once. */
  readonly commentId: string
  readonly postId: string
  /** Who has written it: somebody else may have signed in meanwhile. */
  readonly userId: string | null
  /** What it answers, unless it stands for itself. */
  readonly parentId: string | null
  readonly locale: string
  readonly text: string
}

/** Stores a comment and shows it at once, and then what others have said meanwhile. */
export async function postComment(comment: NewComment): Promise<void> {
  const { commentId, postId, userId, parentId, locale, text } = comment
  const row = {
    comment_id: commentId,
    post_id: postId,
    user_id: userId,
    parent_comment_id: parentId,
    locale,
    content: { [locale]: text },
  }
  const rows = await query((db) => db.from('comments').upsert(row, { ignoreDuplicates: true }).select(columns))
  const added = parseRows(rows, (row) => row)[0]
  // Stored by an earlier try whose answer was lost.
  const stored =
    added ?? (await query((db) => db.from('comments').select(columns).eq('comment_id', commentId).single()))
  const shown = commentFromRow(stored)
  // Whoever tries again may have read the list anew meanwhile.
  const isThere = (comments: readonly CommentModel[]) => comments.some((other) => other.commentId === commentId)
  if (parentId === null)
    updateListsAfterWrite<CommentModel>(['comments', postId], (items, page) =>
      page || isThere(items) ? items : [shown, ...items],
    )
  else
    changeComment(parentId, ({ children, replies }) =>
      isThere(children ?? []) ? {} : { children: [shown, ...(children ?? [])], replies: replies + 1 },
    )
  if (added) addToCommentCount(postId, 1)
  // It may have been counted already.
  else void queryClient.invalidateQueries({ queryKey: ['postProvider', postId] })
  const list = commentsProvider(postId)
  // A new comment stands on the first page, a reply wherever its writer has scrolled to, or by now on the page behind.
  if (parentId === null) void queryClient.invalidateQueries({ queryKey: list.queryKey })
  else refetchAllPages(list, 1)
}
