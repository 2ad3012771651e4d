/*
 * Defines the query for the boards of one artist, cached per artist id, which the top bar and the
 * board pages share.
 */
import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { TWO_MINUTES } from '#/backend/query-client'
import { BoardModel } from '#/models/board'

/**
 * Postgres puts nulls first in a descending order. Without this, boards whose `is_official` is
 * null would come before the official ones.
 */
const last = { nullsFirst: false }

/** The approved boards of an artist, the official ones first. */
export const boardsProvider = (artistId: number) =>
  queryOptions({
    queryKey: ['boardsProvider', artistId],
    async queryFn() {
      const rows = await query((db) =>
        db
          .from('boards')
          .select(
            'name,board_id,artist_id,description,is_official,features,status,creator_id,artist(*,artist_group(*))',
          )
          .eq('artist_id', artistId)
          .eq('status', 'approved')
          .order('is_official', { ascending: false, ...last })
          .order('order', last),
      )
      return parseRows(rows, BoardModel.fromJson)
    },
    gcTime: TWO_MINUTES,
    staleTime: 5_000,
  })
