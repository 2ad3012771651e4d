/*
 * Chooses the menu of a comment by comparing its author with the current user.
 */
import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import type { CommentModel } from '#/models/comment'
import { show } from '#/navigation'

import { ItemMenu } from '../ItemMenu'
import { reportDialog } from '../report/report-dialog'
import { deleteComment, reportComment } from './comment-actions'

/** Authors can delete their comment, other users can report it. */
export function CommentPopupMenu({ comment }: { comment: CommentModel }) {
  const t = useTexts()
  const isOwn = comment.userId === useUserId()
  const removal = {
    question: t.confirmDeleteComment,
    failure: t.deleteCommentFailed,
    // Rejects if the backend changes no row, so a forbidden deletion does not pass as a success.
    run: () => deleteComment(comment),
  }
  // The dialog supplies the reason and the choice to block the author, and the comment is bound
  // here.
  const report = (reason: string, blocksAuthor: boolean) => reportComment(comment, reason, blocksAuthor)
  return isOwn ? <ItemMenu removal={removal} /> : <ItemMenu onReport={() => show(reportDialog({ onReport: report }))} />
}
