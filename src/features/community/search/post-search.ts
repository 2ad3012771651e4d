import { containing } from '#/backend/filter-text'
import { withoutRepeats } from '#/backend/pages'
import { currentUserId } from '#/backend/session'
import { PostModel } from '#/models/post'

import { inPages } from '../lists'
import { publishedPosts } from '../posts/posts'

/** The posts with a text in their title. */
export const searchPostsByTitle = (text: string, userId = currentUserId()) => ({
  ...inPages({
    queryKey: ['searchPostsByTitle', text, userId],
    select: (db, blocked) => publishedPosts(db, blocked).or(`title.ilike.${containing(text)}`),
    orderedBy: 'title',
    id: 'post_id',
    read: PostModel.fromJson,
  }),
  select: withoutRepeats((post: PostModel) => post.postId),
})
