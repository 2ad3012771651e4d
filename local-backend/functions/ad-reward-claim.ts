import { isText, isUuid, refusalOf, refuse, type EdgeFunction } from '../server/edge-function'
import { claims } from './adverts/claims'
import { refusals } from './adverts/refusals'

/** Issues a claim for an ad that is about to be shown. Only the ad network's callback makes it good. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  const { channel, platform, placement_id, client_request_id } = body
  if (!isText(platform) || !isText(placement_id)) return refuse(400, 'platform and placement_id must be texts')
  if (!isUuid(client_request_id)) return refuse(400, 'client_request_id must be a UUID')
  const type = channel === 'ADMOB' ? 'ADMOB_CLAIM' : 'PANGLE_CLAIM'
  try {
    const [reward] = await database.rows<{ id: string; expires_at: string }>(
      'select id, expires_at from server.create_ad_reward($1, $2, $3)',
      [userId, type, client_request_id],
    )
    const { id, expires_at } = reward!
    return Response.json({
      reference: { type, id },
      platform,
      signed_token: claims.write({ id, usedBy: 'network' }),
      expires_at,
    })
  } catch (error) {
    return refusalOf(error, refusals)
  }
}
