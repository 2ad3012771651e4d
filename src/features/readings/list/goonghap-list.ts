import { infiniteQueryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { rowsOf } from '#/backend/pages'
import { readEach } from '#/backend/read-each'
import { GoonghapModel } from '#/models/goonghap'

import { columns } from '../readings'

const PAGE = 10
const listed = `${columns},i18n:goonghap_results_i18n(language,score,score_title,goonghap_summary)` as const

async function fetchPage(userId: string, artistId: number | null, before: string | null) {
  const rows = await query((db) => {
    const readings = db
      .from('goonghap_results')
      .select(listed)
      .eq('user_id', userId)
      .order('created_at', { ascending: false })
      .limit(PAGE)
    const ofArtist = artistId === null ? readings : readings.eq('artist_id', artistId)
    return before === null ? ofArtist : ofArtist.lt('created_at', before)
  })
  return {
    rows: readEach(rows, GoonghapModel.fromJson),
    next: rows.length < PAGE ? null : (rows.at(-1)?.created_at as string),
  }
}

/** A person's readings, the newest first; of one artist when there is one. */
export const goonghapListProvider = (userId: string | null, artistId: number | null) =>
  infiniteQueryOptions({
    queryKey: ['goonghapListProvider', userId, artistId],
    queryFn: ({ pageParam }) => (userId === null ? { rows: [], next: null } : fetchPage(userId, artistId, pageParam)),
    initialPageParam: null as string | null,
    getNextPageParam: ({ next }) => next,
    select: rowsOf,
  })
