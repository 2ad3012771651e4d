import { queryClient } from '#/backend'
import type { PostModel } from '#/models/post'

import { updateLists } from '../lists'

type Counts = Partial<Pick<PostModel, 'viewCount' | 'replyCount'>>

/** Updates the counts of a post in all cached lists. */
export const updateCountsInLists = (postId: string, count: (post: PostModel) => Counts) =>
  updateLists<PostModel>([], (posts) =>
    posts.map((post) => (post.postId === postId ? { ...post, ...count(post) } : post)),
  )

/** Updates the number of comments in all cached lists and on the page of the post. */
export function addToCommentCount(postId: string, step: 1 | -1): void {
  const count = ({ replyCount }: PostModel) => ({ replyCount: Math.max(0, (replyCount ?? 0) + step) })
  updateCountsInLists(postId, count)
  queryClient.setQueriesData<PostModel | null>(
    { queryKey: ['postProvider', postId] },
    (post) => post && { ...post, ...count(post) },
  )
}
