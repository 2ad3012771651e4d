/*
 * Reports how much of the hourly and daily quota of one ad network the user has used. The
 * `platform` in the query is mapped to the reward type that `server.ad_quota` expects, and is also
 * the key of the limits and counts in the response.
 */
import { errorResponse, type EdgeFunction } from '../server/edge-function'

const references = new Map([
  ['admob', 'ADMOB_CLAIM'],
  ['pangle', 'PANGLE_CLAIM'],
  ['internal', 'INTERNAL_IMPRESSION'],
])

interface Quota {
  readonly hourly: number
  readonly daily: number
  readonly hourly_limit: number
  readonly daily_limit: number
  /**
   * Null means that an ad is allowed now; `nextAvailableTime` is then left out.
   */
  readonly next_at: string | null
}

/** Whether the user may watch another ad of a network now. */
export const handle: EdgeFunction = async ({ query, userId, database }) => {
  if (!userId) return errorResponse(401, 'Not signed in')
  const platform = query.get('platform') ?? ''
  const reference = references.get(platform)
  if (!reference) return errorResponse(400, `Unknown ad network "${platform}"`)
  const [quota] = await database.rows<Quota>('select * from server.ad_quota($1, $2)', [userId, reference])
  const { hourly, daily, hourly_limit, daily_limit, next_at } = quota!
  return Response.json({
    allowed: next_at === null,
    limits: { [platform]: { hourly: hourly_limit, daily: daily_limit } },
    counts: { [platform]: { hourly, daily } },
    ...(next_at && { nextAvailableTime: next_at }),
  })
}
