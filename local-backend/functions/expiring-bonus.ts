import { refuse, type EdgeFunction } from '../server/edge-function'

/** How much bonus star candy expires in which month. */
export const handle: EdgeFunction = async ({ userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  const months = await database.rows(
    `select to_char(expires_at at time zone 'Asia/Seoul', 'YYYY-MM') as prediction_month,
      sum(amount)::float as expiring_amount
    from server.candy_grants($1) where currency = 'BONUS_STAR_CANDY' and expires_at > now()
    group by 1 order by 1`,
    [userId],
  )
  return Response.json(months)
}
