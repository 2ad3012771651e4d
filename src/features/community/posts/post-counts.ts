import { queryClient } from '#/backend'
import type { PostModel } from '#/models/post'

import { updateLists } from '../lists'

type Counts = Partial<Pick<PostModel, 'viewCount' | 'replyCount'>>

/** Counts anew what was seen and said of a post, in every list that shows it. */
export const updateCountsInLists = (postId: string, count: (post: PostModel) => Counts) =>
  updateLists<PostModel>([], (posts) =>
    posts.map((post) => (post.postId === postId ? { ...post, ...count(post) } : post)),
  )

/** One comment more, or one less. */
export function addToCommentCount(postId: string, step: 1 | -1): void {
  const count = ({ replyCount }: PostModel) => ({ replyCount: Math.max(0, (replyCount ?? 0) + step) })
  updateCountsInLists(postId, count)
  queryClient.setQueriesData<PostModel | null>(
    { queryKey: ['postProvider', postId] },
    (post) => post && { ...post, ...count(post) },
  )
}
