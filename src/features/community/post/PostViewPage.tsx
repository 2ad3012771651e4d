import { useQuery } from '@tanstack/react-query'
import { useLayoutEffect } from 'react'

import { isConnectionLost, queryClient } from '#/backend'
import { useUserId } from '#/backend/session'
import { BannerAdWidget } from '#/features/adverts'
import { getLocaleTextFromJson, useTexts } from '#/l10n'
import type { BoardModel } from '#/models/board'
import type { CommentModel } from '#/models/comment'
import { useLeavePage, usePageChrome, usePageIsOnTop } from '#/navigation'
import { EmptyView } from '#/ui/lists/EmptyView'
import { FailedView } from '#/ui/lists/FailedView'
import { PullToRefresh } from '#/ui/lists/PullToRefresh'
import { LoadingView } from '#/ui/loading/LoadingView'

import { openCommentSheet } from '../comments/comment-sheet'
import { CommentPreview } from '../comments/CommentPreview'
import { commentPreviewProvider } from '../comments/comments'
import { setCurrentPost } from '../community-state'
import { postProvider } from './post'
import { DeletedPost, PostContent } from './PostContent'

interface PostViewPageProps {
  readonly postId: string
  /** As the list knows it, until the post itself tells. */
  readonly board?: BoardModel | null
  /** In place of going back, where the post is no page of the stack. */
  readonly onLeave?: () => void
}

/** A post with the first of its comments. */
export function PostViewPage({ postId, board, onLeave }: PostViewPageProps) {
  const t = useTexts()
  const leave = useLeavePage()
  const { data: post, error, isFetching, refetch } = useQuery(postProvider(postId, useUserId()))
  usePageChrome({
    showBottomNavigation: false,
    showPortal: true,
    showTopMenu: true,
    topRightMenu: 'postView',
    pageTitle: getLocaleTextFromJson((post?.board ?? board)?.name),
  })
  const isOnTop = usePageIsOnTop()
  useLayoutEffect(() => {
    if (isOnTop) setCurrentPost(post ?? null)
  }, [isOnTop, post])

  if (post === null) return <EmptyView message={t.postNotFound} />
  if (!post) {
    if (isFetching) return <LoadingView />
    return <FailedView title={isConnectionLost(error) ? t.networkError : undefined} onRetry={() => void refetch()} />
  }

  const refresh = () => Promise.all([refetch(), queryClient.refetchQueries(commentPreviewProvider(postId))])
  const openComments = async (target?: CommentModel) => {
    await openCommentSheet(postId, target)
    await refresh()
  }
  return (
    <PullToRefresh onRefresh={refresh}>
      <div className="pb-safe-24">
        <BannerAdWidget placement="POSTVIEW_TOP" />
        {post.deletedAt ? <DeletedPost /> : <PostContent post={post} onGone={onLeave ?? leave} />}
        <CommentPreview postId={postId} onOpen={(target) => void openComments(target)} />
      </div>
    </PullToRefresh>
  )
}
