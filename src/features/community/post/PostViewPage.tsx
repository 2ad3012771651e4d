import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useLayoutEffect } from 'react'

import { isNetworkError, queryClient } from '#/backend'
import { useUserId } from '#/backend/session'
import { BannerAdWidget } from '#/features/banner-ads'
import { getLocaleTextFromJson, useTexts } from '#/l10n'
import type { CommentModel } from '#/models/comment'
import type { PostModel } from '#/models/post'
import { useLeavePage, usePageIsOnTop, usePageTitle, useOnReturn } from '#/navigation'
import { EmptyView } from '#/ui/lists/EmptyView'
import { FailedView } from '#/ui/lists/FailedView'
import { PullToRefresh } from '#/ui/lists/PullToRefresh'

import { openCommentSheet } from '../comments/comment-sheet'
import { CommentPreview } from '../comments/CommentPreview'
import { commentPreviewProvider } from '../comments/comments'
import { setCurrentPost } from '../community-state'
import { postProvider } from './post'
import { DeletedPost, PostContent, PostSkeleton } from './PostContent'

interface PostViewPageProps {
  readonly postId: string
  /** The post's row in a list, shown until the post is fetched. */
  readonly known?: PostModel
  /** Closes the post where it is shown in an overlay. By default it is a page, and the previous one is shown again. */
  readonly onLeave?: () => void
}

/** A post with the first of its comments. */
export function PostViewPage({ postId, known, onLeave }: PostViewPageProps) {
  const t = useTexts()
  const leave = useLeavePage()
  // Signing in changes the query key. The user can go on reading while the post is refetched.
  const query = { ...postProvider(postId, useUserId()), placeholderData: keepPreviousData }
  const { data: post, error, isFetching, refetch } = useQuery(query)
  usePageTitle(getLocaleTextFromJson((post ?? known)?.board?.name))
  const isOnTop = usePageIsOnTop()
  useLayoutEffect(() => {
    // Null hides the scrap button in the top bar: a deleted post cannot be scrapped.
    if (isOnTop) setCurrentPost(post?.deletedAt === null ? post : null)
  }, [isOnTop, post])

  const refresh = () => Promise.all([refetch(), queryClient.refetchQueries(commentPreviewProvider(postId))])
  useOnReturn(() => void refresh())

  if (post === null) return <EmptyView message={t.postNotFound} />
  if (!post && !isFetching) {
    return <FailedView title={isNetworkError(error) ? t.networkError : undefined} onRetry={() => void refetch()} />
  }

  const openComments = async (under: PostModel, target?: CommentModel) => {
    await openCommentSheet(under, target)
    await refresh()
  }
  const onGone = onLeave ?? leave
  return (
    <PullToRefresh onRefresh={refresh}>
      <div className="pb-safe-24">
        <BannerAdWidget placement="POSTVIEW_TOP" />
        {!post && <PostSkeleton post={known} onGone={onGone} />}
        {post && (post.deletedAt ? <DeletedPost /> : <PostContent post={post} onGone={onGone} />)}
        {post && <CommentPreview post={post} onOpen={(target) => void openComments(post, target)} />}
      </div>
    </PullToRefresh>
  )
}
