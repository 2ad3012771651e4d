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

/** All comments of a post. The user can add one unless the post is deleted. */
export function CommentSheet({ post, target }: CommentSheetProps) {
  const t = useTexts()
  const input = useRef<CommentInputHandle>(null)
  const [written, setWritten] = useState(0)
  const userId = useUserId()
  const comments = useInfiniteQuery(commentsProvider(post.postId, userId))
  const canComment = post.deletedAt === null

  // With a stable function, `memo` keeps the rows from re-rendering while the user scrolls.
  const startReply = useCallback((comment: CommentModel) => input.current?.startReply(comment), [])

  return (
    <BottomSheet title={t.comments} isTall>
      {/* Pulling the list down refreshes it. Without the attribute it would close the sheet. */}
      <div data-base-ui-swipe-ignore onTouchMove={hideKeyboard} className="min-h-0 grow">
        <PagedList
          key={written}
          query={comments}
          keyOf={({ commentId }) => commentId}
          empty={<EmptyView message={canComment ? t.beFirstToComment : t.postDeletedByAuthor} />}
          skeleton={<CommentsSkeleton count={8} className="px-16" />}
        >
          {(comment) => (
            <div className="px-16">
              <CommentItem comment={comment} onReply={startReply} />
            </div>
          )}
        </PagedList>
      </div>
      {canComment && (
        <CommentInput
          ref={input}
          post={post}
          target={target}
          // A new comment is at the top, and remounting the list scrolls there. After a reply the list does not move.
          onPosted={(isReply) => isReply || setWritten(written + 1)}
        />
      )}
    </BottomSheet>
  )
}
