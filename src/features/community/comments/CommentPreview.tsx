import { useQuery } from '@tanstack/react-query'

import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import type { CommentModel } from '#/models/comment'
import type { PostModel } from '#/models/post'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { FailedPart } from '#/ui/lists/FailedView'

import { CommentItem } from './CommentItem'
import { commentPreviewProvider } from './comments'
import { CommentsSkeleton } from './CommentsSkeleton'

interface CommentPreviewProps {
  readonly post: PostModel
  /** Opens all comments. With a `target`, the user replies to that comment. */
  readonly onOpen: (target?: CommentModel) => void
}

/** The newest comments under a post, and a button that opens all of them. */
export function CommentPreview({ post, onOpen }: CommentPreviewProps) {
  const t = useTexts()
  const { data: comments, isFetching, refetch } = useQuery(commentPreviewProvider(post.postId, useUserId()))
  // If only replies are left, the preview has no rows, but all comments show them.
  const hasComments = Boolean(comments?.length || post.replyCount)
  return (
    <section className="relative mx-16 mt-54 rounded-24 px-16 pt-30 pb-16 inset-ring-1 inset-ring-primary">
      <h2 className="absolute top-0 left-1/2 grid min-h-36 min-w-120 -translate-1/2 place-items-center rounded-18 bg-primary px-16 text-14 font-bold text-on-primary">
        {t.comments}
      </h2>
      {!comments && isFetching && <CommentsSkeleton count={3} />}
      {!comments && !isFetching && <FailedPart message={t.loadCommentsFailed} onRetry={() => void refetch()} />}
      {comments && !hasComments && <p className="py-16 text-center text-grey-700">{t.noComments}</p>}
      {comments?.map((comment) => (
        <CommentItem key={comment.commentId} comment={comment} onReply={onOpen} />
      ))}
      {/* A deleted post gets no new comments, but the existing ones can be read. */}
      {(!post.deletedAt || hasComments) && (
        <QuorviActionButton
          variant="secondary"
          label={post.deletedAt ? t.more : t.writeComment}
          onPressed={() => onOpen()}
          className="mt-8 w-full"
        />
      )}
    </section>
  )
}
