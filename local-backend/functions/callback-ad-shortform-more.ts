import { errorResponse, type EdgeFunction } from '../server/edge-function'
import { claims } from './adverts/claims'

/** Records that the viewer has opened the link of a short film. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  const claim = claims.verify(body.token)
  if (claim?.usedBy !== 'visitor') return errorResponse(400, 'The token is invalid')
  const visit = 'update ad_rewards set visited_at = coalesce(visited_at, now()) where id = $1 and user_id = $2'
  await database.rows(visit, [claim.id, userId])
  return Response.json({ ok: true })
}
