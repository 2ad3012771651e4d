/*
 * Shows the likes of a comment and lets the user add or take back their own. A tap calls
 * `likeComment`, which changes the cached comment before it sends the request. The new state comes
 * back through the `comment` prop, so the button holds no copy of it.
 */
import { useMutation } from '@tanstack/react-query'
import { useRef } from 'react'

import { logger } from '#/core/logger'
import { isLoggedIn, showRequireLoginDialog } from '#/features/account'
import { formatCount, useTexts } from '#/l10n'
import type { CommentModel } from '#/models/comment'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { HeartFillIcon, HeartIcon } from '#/ui/icons'
import { prefersReducedMotion } from '#/ui/motion/prefers-reduced-motion'

import { likeComment } from './comment-actions'

export function LikeButton({ comment }: { comment: CommentModel }) {
  const t = useTexts()
  const heart = useRef<HTMLSpanElement>(null)
  // A missing value counts as not liked.
  const isLiked = comment.isLikedByMe === true
  const { mutate, isPending } = useMutation({
    mutationFn: () => likeComment(comment, !isLiked),
    // `likeComment` has already rolled the count back here: 5 likes became 6 on the tap and are 5
    // again.
    onError(error) {
      logger.error('Changing the like of a comment failed', error)
      SnackbarUtil.showErrorSnackbar(t.likeFailed)
    },
  })

  function toggle() {
    if (!isLoggedIn()) return void showRequireLoginDialog()
    // A second tap has to wait, or its request could overtake the first one and its count mix with
    // a rollback.
    if (isPending) return
    if (!prefersReducedMotion())
      heart.current?.animate({ scale: [1, 1.2, 1] }, { duration: 400, easing: 'ease-in-out' })
    mutate()
  }

  const Heart = isLiked ? HeartFillIcon : HeartIcon
  return (
    <button
      type="button"
      aria-label={`${t.like} ${formatCount(comment.likes)}`}
      aria-pressed={isLiked}
      onClick={toggle}
      className="tap-44 flex items-center gap-8 text-14 font-medium tabular-nums"
    >
      <span ref={heart} className={isLiked ? 'text-primary' : 'text-grey-500'}>
        <Heart aria-hidden className="size-20" />
      </span>
      {formatCount(comment.likes)}
    </button>
  )
}
