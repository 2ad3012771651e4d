import type { PostgrestClient } from '@supabase/postgrest-js'
import { queryOptions } from '@tanstack/react-query'

import { TWO_MINUTES } from '#/backend/query-client'
import { currentUserId } from '#/backend/session'
import { PostModel } from '#/models/post'

import { fetchFirstRows, COMMUNITY_LISTS } from '../lists'

export const postColumns =
  'post_id,title,created_at,view_count,reply_count,user_id,board_id,is_anonymous,boards!inner(board_id,name,artist_id,description),user_profiles!posts_user_id_fkey(id,nickname,avatar_url,created_at,updated_at,deleted_at),post_reports!left(post_id)'

/** Excludes drafts, deleted posts, posts that the reader has reported, and blocked authors. */
export const publishedPosts = (db: PostgrestClient, blocked: string) =>
  db
    .from('posts')
    .select(postColumns)
    .is('deleted_at', null)
    .is('post_reports', null)
    .not('is_temporary', 'is', true)
    .not('user_id', 'in', blocked)

const newestPosts = (name: string, column: string, id: number | string, limit: number, userId: string | null) =>
  queryOptions({
    queryKey: [COMMUNITY_LISTS, name, id, limit, userId],
    queryFn: () =>
      fetchFirstRows(
        {
          select: (db, blocked) => publishedPosts(db, blocked).eq(column, id),
          orderedBy: 'created_at',
          id: 'post_id',
          read: PostModel.fromJson,
        },
        limit,
      ),
    // A user who switches between artists sees the cached posts at once, and then the refetched ones.
    gcTime: TWO_MINUTES,
    staleTime: 5_000,
  })

/** The newest posts on the boards of an artist. */
export const postsByArtistProvider = (artistId: number, limit = 10, userId = currentUserId()) =>
  newestPosts('postsByArtistProvider', 'boards.artist_id', artistId, limit, userId)

/** The newest posts of a board. */
export const postsByBoardProvider = (boardId: string, limit = 10, userId = currentUserId()) =>
  newestPosts('postsByBoardProvider', 'board_id', boardId, limit, userId)
