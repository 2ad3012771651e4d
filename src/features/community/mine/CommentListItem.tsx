/*
 * Renders one row in the list of the user's comments: a heading with board, picture, nickname and
 * age, then the text and a menu. The heading is the button that opens the post, and its tap area
 * is stretched over the row. A comment that an administrator has blinded keeps its heading and
 * menu, but a notice replaces its text.
 */
import { getLocaleTextFromJson, useTexts, useTimeAgo } from '#/l10n'
import type { CommentModel } from '#/models/comment'
import { ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'

import { CommentPopupMenu } from '../comments/CommentPopupMenu'
import { originalOf } from '../comments/use-translation'
import { ExpandableText } from '../ExpandableText'
import { openPost } from '../posts/open-post'

/** One of the user's own comments, with its board. A tap opens the post. */
export function CommentListItem({ comment }: { comment: CommentModel }) {
  const t = useTexts()
  // `post` and `user` may be missing. Without a post the button is disabled and no board is shown;
  // without a user the nickname stays empty.
  const { post, user, createdAt, isBlindedByAdmin } = comment
  const ago = useTimeAgo(createdAt)
  return (
    <article className="relative flex items-start gap-8 border-b border-grey-200 py-14">
      <div className="min-w-0 grow">
        {/* `after` extends the button to the whole row. `relative` puts other elements that can be tapped above it. */}
        <button
          type="button"
          disabled={!post}
          onClick={() => post && openPost(post)}
          className="flex flex-wrap items-center gap-x-8 gap-y-4 text-left typo-caption12B after:absolute after:inset-0"
        >
          {post?.board && <span className="text-accessible-primary">{getLocaleTextFromJson(post.board.name)}</span>}
          <ProfileImageContainer avatarUrl={user?.avatarUrl} width={18} height={18} borderRadius={4} />
          <span className="wrap-anywhere">{user?.nickname}</span>
          <span className="typo-caption10SB text-grey-600">{ago}</span>
        </button>
        {isBlindedByAdmin ? (
          <p className="mt-5 font-medium text-point-900">{`(${t.reportedComment})`}</p>
        ) : (
          <ExpandableText text={originalOf(comment)} className="mt-5" />
        )}
      </div>
      <span className="relative">
        <CommentPopupMenu comment={comment} />
      </span>
    </article>
  )
}
