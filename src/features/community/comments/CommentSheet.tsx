import { useInfiniteQuery } from '@tanstack/react-query'
import { useCallback, useRef, useState } from 'react'

import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import type { CommentModel } from '#/models/comment'
import { BottomSheet } from '#/ui/dialogs/BottomSheet'
import { EmptyView } from '#/ui/lists/EmptyView'
import { PagedList } from '#/ui/lists/PagedList'

import type { CommentSheetProps } from './comment-sheet'
import { CommentInput, type CommentInputHandle } from './CommentInput'
import { CommentItem } from './CommentItem'
import { commentsProvider } from './comments'
import { CommentsSkeleton } from './CommentsSkeleton'

const hideKeyboard = () => document.activeElement instanceof HTMLInputElement && document.activeElement.blur()

/** Everything that was said about a post, and the place to say more while it stands. */
export function CommentSheet({ post, target }: CommentSheetProps) {
  const t = useTexts()
  const input = useRef<CommentInputHandle>(null)
  const [written, setWritten] = useState(0)
  const userId = useUserId()
  const comments = useInfiniteQuery(commentsProvider(post.postId, userId))
  const isThere = post.deletedAt === null

  // The same function, so that scrolling draws only new rows.
  const answer = useCallback((comment: CommentModel) => input.current?.answer(comment), [])

  return (
    <BottomSheet title={t.comments} isTall>
      {/* A pull in the list reads it anew and does not close the sheet. */}
      <div data-base-ui-swipe-ignore onTouchMove={hideKeyboard} className="min-h-0 grow">
        <PagedList
          key={written}
          query={comments}
          keyOf={({ commentId }) => commentId}
          empty={<EmptyView message={isThere ? t.beFirstToComment : t.postDeletedByAuthor} />}
          waiting={<CommentsSkeleton count={8} className="px-16" />}
        >
          {(comment) => (
            <div className="px-16">
              <CommentItem comment={comment} onReply={answer} />
            </div>
          )}
        </PagedList>
      </div>
      {isThere && (
        <CommentInput
          ref={input}
          post={post}
          target={target}
          // A new comment stands at the top, a reply under what it answers.
          onPosted={(isReply) => isReply || setWritten(written + 1)}
        />
      )}
    </BottomSheet>
  )
}
