/*
 * Builds the pages with the user's own posts, scraps and comments. `ownPage` reads the user id
 * from the session and shows the login request if there is none; otherwise it passes the id to the
 * inner list. That list feeds the matching query from `own-lists` to a `PagedList`, which renders
 * the rows.
 */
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

/** Passes the signed-in user to a list. The session may end while the page is open. */
const ownPage = (List: ComponentType<{ userId: string }>) =>
  function OwnPage() {
    const userId = useUserId()
    // The list is a component of its own, so that its `useInfiniteQuery` is mounted only with a
    // user id. Called in here after a condition, the hook would break React's rule of a fixed hook
    // order.
    return userId === null ? <LoginRequired /> : <List userId={userId} />
  }

export const CommunityMyWriten = ownPage(({ userId }) => (
  <PagedList
    query={useInfiniteQuery(myPosts(userId))}
    keyOf={({ postId }) => postId}
    skeleton={<PostsSkeleton />}
    className="px-16"
  >
    {(post) => <PostListItem post={post} isDraft={post.isDraft} />}
  </PagedList>
))

export const CommunityMyScraps = ownPage(({ userId }) => {
  const t = useTexts()
  const removalOf = (postId: string) => ({
    title: t.deleteScrap,
    question: t.confirmDeleteScrap,
    failure: t.errorOccurred,
    // Wrapped in a function, because the scrap must be removed when the menu runs the removal, not
    // while the row renders.
    run: () => unscrapPost(postId),
  })
  return (
    <PagedList
      query={useInfiniteQuery(myScraps(userId))}
      keyOf={({ postId }) => postId}
      skeleton={<PostsSkeleton />}
      className="px-16"
    >
      {(post) => <PostListItem post={post} menu={<ItemMenu removal={removalOf(post.postId)} />} />}
    </PagedList>
  )
})

export const CommunityMyComment = ownPage(({ userId }) => (
  <PagedList
    query={useInfiniteQuery(myComments(userId))}
    keyOf={({ commentId }) => commentId}
    skeleton={<PostsSkeleton />}
    className="px-16"
  >
    {(comment) => <CommentListItem comment={comment} />}
  </PagedList>
))
