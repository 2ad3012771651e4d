/*
 * Lays out one comment: the author, its age, and either its body or a notice. The three conditions
 * exclude each other, so exactly one of them renders. The menu follows its own rule and is missing
 * only on deleted comments. `memo` skips a render while both props are identical, so callers need
 * to pass a stable `onReply`.
 */
import { memo } from 'react'

import { useTexts, useTimeAgo } from '#/l10n'
import type { CommentModel } from '#/models/comment'
import { ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'

import { CommentBody } from './CommentBody'
import { CommentPopupMenu } from './CommentPopupMenu'

interface CommentItemProps {
  /**
   * Has to be replaced and not changed in place, or `memo` would miss the change. `changeComment`
   * does so by copying the comment.
   */
  readonly comment: CommentModel
  /** Starts a reply. Replies themselves have no button for that. */
  readonly onReply: (comment: CommentModel) => void
}

/** A deleted, reported or hidden comment shows a notice instead of its text. */
export const CommentItem = memo(function CommentItem({ comment, onReply }: CommentItemProps) {
  const t = useTexts()
  const { user, createdAt, parentCommentId, isReportedByMe, isBlindedByAdmin, deletedAt } = comment
  // Takes precedence over the deletion: a comment that is both reported and deleted shows the
  // notice for reported ones.
  const isHidden = isReportedByMe || isBlindedByAdmin
  const ago = useTimeAgo(createdAt)
  return (
    <article className={`flex items-start gap-12 py-12 ${parentCommentId ? 'pl-40' : ''}`}>
      <ProfileImageContainer avatarUrl={user?.avatarUrl} width={32} height={32} borderRadius={16} border />
      <div className="min-w-0 grow">
        <p className="flex flex-wrap items-baseline gap-x-6">
          <span className="typo-caption12B wrap-anywhere text-accessible-primary">{user?.nickname}</span>
          <span className="typo-caption10SB text-grey-600">{ago}</span>
        </p>
        {isHidden && <p className="mt-4 font-medium text-point-900">{`(${t.reportedComment})`}</p>}
        {!isHidden && deletedAt && <p className="mt-4 font-medium text-grey-600">{`(${t.deletedComment})`}</p>}
        {!isHidden && !deletedAt && <CommentBody comment={comment} onReply={onReply} />}
      </div>
      {!deletedAt && <CommentPopupMenu comment={comment} />}
    </article>
  )
})
