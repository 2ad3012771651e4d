/*
 * Builds the options for an infinite query of published posts by title, cached per text and user.
 */
import { withoutDuplicates } from '#/backend/pagination'
import { ilikePattern } from '#/backend/postgrest-filter'
import { currentUserId } from '#/backend/session'
import { PostModel } from '#/models/post'

import { communityList } from '../lists'
import { publishedPosts } from '../posts/posts'

/**
 * The inner `select` builds the database request. The outer one works on the loaded pages and
 * drops repeated posts.
 */
export const searchPostsByTitle = (text: string, userId = currentUserId()) => ({
  ...communityList({
    queryKey: ['searchPostsByTitle', text, userId],
    select: (db, blocked) => publishedPosts(db, blocked).or(`title.ilike.${ilikePattern(text)}`),
    orderedBy: 'title',
    id: 'post_id',
    read: PostModel.fromJson,
  }),
  select: withoutDuplicates((post: PostModel) => post.postId),
})
