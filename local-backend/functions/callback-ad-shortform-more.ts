import { refuse, type EdgeFunction } from '../server/edge-function'
import { claims } from './adverts/claims'

/** Somebody has followed the link of a short film. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  const claim = claims.read(body.token)
  if (claim?.usedBy !== 'visitor') return refuse(400, 'We have not made this token')
  const visit = 'update ad_rewards set visited_at = coalesce(visited_at, now()) where id = $1 and user_id = $2'
  await database.rows(visit, [claim.id, userId])
  return Response.json({ ok: true })
}
