/*
 * Shows one post as a row: a large button that opens the post, and a menu beside it. The menu is a
 * sibling of the button because buttons must not be nested. Touching the row already preloads the
 * code of the post page, before the click arrives.
 */
import { memo, type ReactNode } from 'react'

import { formatCount, getLocaleTextFromJson, useTexts, useTimeAgo } from '#/l10n'
import type { PostModel } from '#/models/post'
import { postViewPage } from '#/navigation'
import { NoAvatar, ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'

import { openPost } from './open-post'
import { PostPopupMenu } from './PostPopupMenu'

/**
 * Shared by both kinds of avatar, so that anonymous and named rows line up.
 */
const avatar = { width: 18, height: 18, borderRadius: 4 }

interface PostListItemProps {
  readonly post: PostModel
  /**
   * Adds the draft label; it does not change what a tap or the menu does.
   */
  readonly isDraft?: boolean
  /** Replaces the `PostPopupMenu`. */
  readonly menu?: ReactNode
}

/**
 * A list renders again whenever one of its posts changes. `updateCountsInLists` keeps the objects
 * of the other posts, so `memo` can skip their rows. A `menu` element created anew on each render
 * defeats this.
 */
export const PostListItem = memo(function PostListItem({ post, isDraft, menu }: PostListItemProps) {
  const t = useTexts()
  // `author` can be missing, and for anonymous posts neither its picture nor its nickname is
  // rendered.
  const { title, board, userProfiles: author, isAnonymous, createdAt, viewCount, replyCount } = post
  const ago = useTimeAgo(createdAt)
  return (
    <article className="flex items-start gap-8 border-b border-grey-200 py-14">
      <button
        type="button"
        onTouchStart={() => void postViewPage.preload()}
        onClick={() => openPost(post)}
        className="min-w-0 grow text-left"
      >
        <span className="flex flex-wrap items-center gap-x-6 gap-y-4 text-12 font-semibold">
          {isDraft && <span className="rounded-4 bg-grey-200 px-6 py-2 text-grey-700">{t.draft}</span>}
          {board && <span className="wrap-anywhere text-accessible-primary">{getLocaleTextFromJson(board.name)}</span>}
          {isAnonymous ? <NoAvatar {...avatar} /> : <ProfileImageContainer avatarUrl={author?.avatarUrl} {...avatar} />}
          <span className="wrap-anywhere">{isAnonymous ? t.anonymous : author?.nickname}</span>
          <span className="font-normal text-grey-600">{ago}</span>
        </span>
        <span className="mt-4 line-clamp-3 text-14 font-medium text-pretty">{title}</span>
        <span className="mt-4 flex flex-wrap gap-x-[0.5em] text-12 text-grey-600">
          <span>{`${t.views} ${formatCount(viewCount ?? 0)}`}</span>
          <span>{`${t.comments} ${formatCount(replyCount ?? 0)}`}</span>
        </span>
      </button>
      {menu ?? <PostPopupMenu post={post} />}
    </article>
  )
})
