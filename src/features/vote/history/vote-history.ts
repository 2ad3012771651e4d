/*
 * Reads a user's cast votes page by page, in the order of their ids.
 */
import { query } from '#/backend'
import { infiniteList, selectPage, parsePage, type Cursor } from '#/backend/pagination'
import { VotePickModel } from '#/models/vote'

export type SortOrder = 'DESC' | 'ASC'

const PAGE = 10
const columns =
  'id,amount,star_candy_usage,star_candy_bonus_usage,cotton_candy_usage,created_at,updated_at,vote(id,title,vote_category,main_image,wait_image,result_image,vote_content,created_at,visible_at,is_partnership,partner),vote_item(id,vote_total,star_candy_total,star_candy_bonus_total,vote_id,artist(id,name,yy,mm,dd,birth_date,gender,image,created_at,updated_at,deleted_at,artist_group(id,name,image,created_at,updated_at,deleted_at)),artist_group(id,name,image,created_at,updated_at,deleted_at))'

/**
 * The same `request` builds the query and parses its answer, so that the page size and order of
 * both agree. Sorting by `id` gives each row a distinct place, even when two votes were cast at
 * the same moment.
 */
async function fetchPicks(userId: string, order: SortOrder, after: Cursor | null) {
  const request = { order: { column: 'id', ascending: order === 'ASC' }, after, size: PAGE }
  const rows = await query((db) => selectPage(db.from('vote_pick').select(columns).eq('user_id', userId), request))
  return parsePage(rows, request, VotePickModel.fromJson)
}

/**
 * User and order are in the key, so accounts and directions never share pages. Without a user it
 * answers an empty page with no next cursor and asks the backend nothing.
 */
export const voteHistoryProvider = (userId: string | null, order: SortOrder) =>
  infiniteList(['voteHistoryProvider', userId, order], (after) =>
    userId === null ? { rows: [], next: null } : fetchPicks(userId, order, after),
  )
