import { infiniteQueryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { rowsOf } from '#/backend/pages'
import { readEach } from '#/backend/read-each'
import { VotePickModel } from '#/models/vote'

export type SortOrder = 'DESC' | 'ASC'

const PAGE = 10
const columns =
  'id,amount,star_candy_usage,star_candy_bonus_usage,cotton_candy_usage,created_at,updated_at,vote(id,title,vote_category,main_image,wait_image,result_image,vote_content,created_at,visible_at,is_partnership,partner),vote_item(id,vote_total,star_candy_total,star_candy_bonus_total,vote_id,artist(id,name,yy,mm,dd,birth_date,gender,image,created_at,updated_at,deleted_at,artist_group(id,name,image,created_at,updated_at,deleted_at)),artist_group(id,name,image,created_at,updated_at,deleted_at))'

async function fetchPicks(userId: string, order: SortOrder, after: number | null) {
  const rows = await query((db) => {
    const picks = db
      .from('vote_pick')
      .select(columns)
      .eq('user_id', userId)
      .order('id', { ascending: order === 'ASC' })
      .limit(PAGE)
    if (after === null) return picks
    return order === 'ASC' ? picks.gt('id', after) : picks.lt('id', after)
  })
  return {
    rows: readEach(rows, VotePickModel.fromJson),
    next: rows.length < PAGE ? null : (rows.at(-1)?.id as number),
  }
}

/** The votes that a person has cast; a page begins after the last one seen, so that new votes move nothing. */
export const voteHistoryProvider = (userId: string | null, order: SortOrder) =>
  infiniteQueryOptions({
    queryKey: ['voteHistoryProvider', userId, order],
    queryFn: ({ pageParam }) => (userId === null ? { rows: [], next: null } : fetchPicks(userId, order, pageParam)),
    initialPageParam: null as number | null,
    getNextPageParam: ({ next }) => next,
    select: rowsOf,
  })
