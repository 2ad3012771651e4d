import { useInfiniteQuery } from '@tanstack/react-query'

import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import { usePageChrome } from '#/navigation'
import { PagedList } from '#/ui/lists/PagedList'

import { ItemMenu } from '../ItemMenu'
import { unscrapPost } from '../post/scrap'
import { PostListItem } from '../posts/PostListItem'
import { WaitingPosts } from '../posts/WaitingPosts'
import { CommentListItem } from './CommentListItem'
import { myComments, myPosts, myScraps } from './own-lists'

const useOwnChrome = (pageTitle: string) =>
  usePageChrome({
    showBottomNavigation: false,
    showPortal: true,
    showTopMenu: true,
    topRightMenu: 'none',
    pageTitle,
  })

/** What the person has written. */
export function CommunityMyWriten() {
  useOwnChrome(useTexts().myPosts)
  const posts = useInfiniteQuery(myPosts(useUserId()))
  return (
    <PagedList query={posts} keyOf={({ postId }) => postId} waiting={<WaitingPosts />} className="px-16">
      {(post) => <PostListItem post={post} isDraft={post.isDraft} />}
    </PagedList>
  )
}

/** What the person has kept. */
export function CommunityMyScraps() {
  const t = useTexts()
  useOwnChrome(t.myScraps)
  const posts = useInfiniteQuery(myScraps(useUserId()))
  const removalOf = (postId: string) => ({
    title: t.deleteScrap,
    question: t.confirmDeleteScrap,
    failure: t.errorOccurred,
    run: () => unscrapPost(postId),
  })
  return (
    <PagedList query={posts} keyOf={({ postId }) => postId} waiting={<WaitingPosts />} className="px-16">
      {(post) => <PostListItem post={post} menu={<ItemMenu removal={removalOf(post.postId)} />} />}
    </PagedList>
  )
}

/** What the person has said. */
export function CommunityMyComment() {
  useOwnChrome(useTexts().myComments)
  const comments = useInfiniteQuery(myComments(useUserId()))
  return (
    <PagedList query={comments} keyOf={({ commentId }) => commentId} waiting={<WaitingPosts />} className="px-16">
      {(comment) => <CommentListItem comment={comment} />}
    </PagedList>
  )
}
