/*
 * Defines the queries for the user's own posts, scraps and comments as sources for
 * `communityList`, which adds order, paging and the filter for blocked authors. The user id is
 * part of each query key, so two accounts on one phone do not share cached pages.
 */
import { currentUserId } from '#/backend/session'
import { PostModel } from '#/models/post'

import { commentFromRow } from '../comments/comments'
import { communityList } from '../lists'
import { postColumns } from '../posts/posts'

/** Drafts included. */
export const myPosts = (userId = currentUserId()) =>
  communityList({
    queryKey: ['myPosts', userId],
    select: (db) => db.from('posts').select(`${postColumns},is_temporary`).eq('user_id', userId).is('deleted_at', null),
    orderedBy: 'created_at',
    id: 'post_id',
    read: (row) => ({ ...PostModel.fromJson(row), isDraft: row.is_temporary === true }),
  })

/** Sorted by the time of the scrap, newest first. */
export const myScraps = (userId = currentUserId()) =>
  communityList({
    queryKey: ['myScraps', userId],
    // `!inner` drops a scrap whose post fails the conditions on `post`. A plain embed would keep
    // the row with a null post, and `read` would have nothing to convert.
    select: (db, blocked) =>
      db
        .from('post_scraps')
        .select(`post_id,created_at,post:posts!inner(${postColumns})`)
        .eq('user_id', userId)
        .is('post.deleted_at', null)
        .is('post.post_reports', null)
        .not('post.user_id', 'in', blocked),
    orderedBy: 'created_at',
    id: 'post_id',
    read: ({ post }) => PostModel.fromJson(post),
  })

export const myComments = (userId = currentUserId()) =>
  communityList({
    queryKey: ['myComments', userId],
    // The post is embedded without `!inner`, so a comment stays listed even if its post is not
    // returned.
    select: (db) =>
      db
        .from('comments')
        .select(
          '*,post:posts(post_id,boards(board_id,name,artist_id,description)),user_profiles!comments_user_id_fkey(id,nickname,avatar_url,created_at,updated_at,deleted_at)',
        )
        .eq('user_id', userId)
        .is('deleted_at', null),
    orderedBy: 'created_at',
    id: 'comment_id',
    read: (row) => commentFromRow(row, userId),
  })
