import { useInfiniteQuery } from '@tanstack/react-query'
import type { ComponentType } from 'react'

import { useUserId } from '#/backend/session'
import { LoginRequired } from '#/features/account/LogIn'
import { useTexts } from '#/l10n'
import { PagedList } from '#/ui/lists/PagedList'

import { ItemMenu } from '../ItemMenu'
import { unscrapPost } from '../post/scrap'
import { PostListItem } from '../posts/PostListItem'
import { PostsSkeleton } from '../posts/PostsSkeleton'
import { CommentListItem } from './CommentListItem'
import { myComments, myPosts, myScraps } from './own-lists'

/** A page with a list of the person's own. Their session may end while it is open. */
const ownPage = (List: ComponentType<{ userId: string }>) =>
  function OwnPage() {
    const userId = useUserId()
    return userId === null ? <LoginRequired /> : <List userId={userId} />
  }

/** What the person has written. */
export const CommunityMyWriten = ownPage(({ userId }) => (
  <PagedList
    query={useInfiniteQuery(myPosts(userId))}
    keyOf={({ postId }) => postId}
    waiting={<PostsSkeleton />}
    className="px-16"
  >
    {(post) => <PostListItem post={post} isDraft={post.isDraft} />}
  </PagedList>
))

/** What the person has kept. */
export const CommunityMyScraps = ownPage(({ userId }) => {
  const t = useTexts()
  const removalOf = (postId: string) => ({
    title: t.deleteScrap,
    question: t.confirmDeleteScrap,
    failure: t.errorOccurred,
    run: () => unscrapPost(postId),
  })
  return (
    <PagedList
      query={useInfiniteQuery(myScraps(userId))}
      keyOf={({ postId }) => postId}
      waiting={<PostsSkeleton />}
      className="px-16"
    >
      {(post) => <PostListItem post={post} menu={<ItemMenu removal={removalOf(post.postId)} />} />}
    </PagedList>
  )
})

/** What the person has said. */
export const CommunityMyComment = ownPage(({ userId }) => (
  <PagedList
    query={useInfiniteQuery(myComments(userId))}
    keyOf={({ commentId }) => commentId}
    waiting={<PostsSkeleton />}
    className="px-16"
  >
    {(comment) => <CommentListItem comment={comment} />}
  </PagedList>
))
