/*
 * Adds up the unexpired bonus grants by month, earliest first.
 */
import { errorResponse, type EdgeFunction } from '../server/edge-function'

/** Returns how much bonus star candy expires in each month. */
export const handle: EdgeFunction = async ({ userId, database }) => {
  if (!userId) return errorResponse(401, 'Not signed in')
  // Months follow Seoul time, nine hours ahead: an expiry at 15:00 UTC on 31 January counts for
  // February.
  const months = await database.rows(
    `select to_char(expires_at at time zone 'Asia/Seoul', 'YYYY-MM') as prediction_month,
      sum(amount)::float as expiring_amount
    from server.candy_grants($1) where currency = 'BONUS_STAR_CANDY' and expires_at > now()
    group by 1 order by 1`,
    [userId],
  )
  return Response.json(months)
}
