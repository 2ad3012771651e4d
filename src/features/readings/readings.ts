// Goonghap readings: how well the user and an artist match, by their birth data.
import { queryOptions } from '@tanstack/react-query'

import { rpc, query } from '#/backend'
import { fetchFresh } from '#/backend/query-cache'
import { currentUserId } from '#/backend/session'
import { formatDateTime, type DateTime } from '#/core/date-time'
import { extractJsonRows } from '#/core/record'
import { withTimeout } from '#/core/timeout'
import { GoonghapModel } from '#/models/goonghap'

/** In milliseconds. */
const TIMEOUT = 30_000

export const columns =
  'id,user_id,artist_id,user_birth_date,user_birth_time,gender,status,error_message,score,created_at,completed_at,is_paid,is_ads,artist:artist(*)'

/** Returns the date as received, such as "1999-11-02": a birthday must not depend on the phone's time zone. */
export const dayOf = (date: DateTime): string => formatDateTime(date).slice(0, 10)

async function fetchI18n(id: string): Promise<readonly object[]> {
  return extractJsonRows((await rpc('get_goonghap_i18n', { p_goonghap_id: id })) ?? []) ?? []
}

async function fetchReading(id: string): Promise<GoonghapModel | null> {
  const row = await query((db) => db.from('goonghap_results').select(columns).eq('id', id).maybeSingle())
  if (!row) return null
  const i18n = row.status === 'completed' ? await fetchI18n(id) : []
  const isEmpty = row.status === 'completed' && i18n.length === 0
  return GoonghapModel.fromJson({
    ...row,
    i18n,
    ...(isEmpty && { status: 'error', error_message: 'No results found' }),
  })
}

/** A reading with its texts in every language. Null if it no longer exists. */
export const goonghapProvider = (id: string, userId = currentUserId()) =>
  queryOptions({
    queryKey: ['goonghapProvider', userId, id],
    queryFn: () => withTimeout(TIMEOUT, fetchReading(id), 'Fetching the reading timed out'),
  })

export const reloadReading = (id: string): Promise<GoonghapModel | null> => fetchFresh(goonghapProvider(id))
