/*
 * Renders the text of a comment and the row of buttons below it. `useTranslation` supplies both
 * the text and the state of the translation button, so a press on that button swaps the text in
 * place. A press on reply hands the whole comment to the parent, which decides where the reply is
 * written.
 */
import { formatCount, useTexts } from '#/l10n'
import type { CommentModel } from '#/models/comment'
import { ReplyIcon } from '#/ui/icons'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { ExpandableText } from '../ExpandableText'
import { LikeButton } from './LikeButton'
import { useTranslation } from './use-translation'

interface CommentBodyProps {
  readonly comment: CommentModel
  /**
   * Called only for top-level comments: a comment with a `parentCommentId` gets no reply button,
   * so no reply to a reply starts here.
   */
  readonly onReply: (comment: CommentModel) => void
}

/** The text of a comment with its likes, its replies and its translation. */
export function CommentBody({ comment, onReply }: CommentBodyProps) {
  const t = useTexts()
  // `isForeign` decides if the translation button exists at all. `isTranslated` adds the note
  // below the text and makes the button offer the original, and `isTranslating` lays the loading
  // indicator over the invisible label.
  const { text, isForeign, isTranslated, isTranslating, change } = useTranslation(comment)
  return (
    <>
      <ExpandableText text={text} className="mt-4" />
      {isTranslated && <p className="mt-2 text-right typo-caption12B text-grey-600">{`(${t.translated})`}</p>}
      <div className="mt-8 flex min-h-20 flex-wrap items-center gap-x-32 gap-y-12">
        <LikeButton comment={comment} />
        {!comment.parentCommentId && (
          <button
            type="button"
            aria-label={`${t.reply} ${formatCount(comment.replies)}`}
            onClick={() => onReply(comment)}
            className="press tap-44 flex items-center gap-8 text-14 font-medium tabular-nums"
          >
            <ReplyIcon aria-hidden className="size-20 text-grey-500" />
            {formatCount(comment.replies)}
          </button>
        )}
        {isForeign && (
          <button
            type="button"
            aria-busy={isTranslating}
            onClick={change}
            className="press tap-44 relative text-left typo-caption12B text-grey-600"
          >
            {/* Keeps its size while it loads: if the row collapsed, the next tap would hit the heart. */}
            <span className={isTranslating ? 'opacity-0' : ''}>
              {isTranslated ? t.viewOriginal : t.viewTranslation}
            </span>
            {isTranslating && (
              <span className="absolute inset-0 grid place-items-center">
                <SmallPulseLoadingIndicator />
              </span>
            )}
          </button>
        )}
      </div>
    </>
  )
}
