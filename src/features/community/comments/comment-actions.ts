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

/** Changes a comment in all cached lists, also if it is a reply. */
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

/** Optimistic update: changes the like count at once and rolls it back if the request fails. */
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

/** A soft delete: a notice replaces the text, and the replies stay. */
export async function deleteComment({ commentId, parentCommentId, post }: CommentModel): Promise<void> {
  const deletedAt = serverNow()
  // If row level security forbids the update, it changes no row and reports no error. `single` then rejects.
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

/** The user then sees a notice instead of the text. */
export async function reportComment(comment: CommentModel, reason: string, blocksAuthor: boolean): Promise<void> {
  const { commentId, userId } = comment
  await sendReport({ item: 'comment', id: commentId, authorId: userId, reason, blocksAuthor })
  changeComment(commentId, () => ({ isReportedByMe: true }))
  refetchShortLists(['comments'])
}

interface NewComment {
  /** The idempotency key: a retry with the same id does not store the comment again. */
  readonly commentId: string
  readonly postId: string
  /** The author. If another user has signed in since, the backend rejects the comment. */
  readonly userId: string | null
  /** The comment that this one replies to. */
  readonly parentId: string | null
  readonly locale: string
  readonly text: string
}

/** Stores a comment and shows it at once. Then refetches the list, which may have new comments of other users. */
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
  // An earlier attempt has stored the comment, and its response was lost.
  const stored =
    added ?? (await query((db) => db.from('comments').select(columns).eq('comment_id', commentId).single()))
  const shown = commentFromRow(stored)
  // If the list was refetched before the retry, it has the comment already.
  const isListed = (comments: readonly CommentModel[]) => comments.some((other) => other.commentId === commentId)
  if (parentId === null)
    updateListsAfterWrite<CommentModel>(['comments', postId], (items, page) =>
      page || isListed(items) ? items : [shown, ...items],
    )
  else
    changeComment(parentId, ({ children, replies }) =>
      isListed(children ?? []) ? {} : { children: [shown, ...(children ?? [])], replies: replies + 1 },
    )
  if (added) addToCommentCount(postId, 1)
  // A refetch since the first attempt may have counted the comment already, so the count is not increased here.
  else void queryClient.invalidateQueries({ queryKey: ['postProvider', postId] })
  const list = commentsProvider(postId)
  // A new comment is on the first page. A reply is where the user has scrolled to, or one page further, if new comments
  // have moved it.
  if (parentId === null) void queryClient.invalidateQueries({ queryKey: list.queryKey })
  else refetchAllPages(list, 1)
}
