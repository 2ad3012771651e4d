/*
 * Registers a reward for the signed-in user in the database and returns its id inside a signed
 * token. The input is checked before the database is reached, and errors thrown there are answered
 * through the table `rejections`.
 */
import { isText, isUuid, rejectionResponse, errorResponse, type EdgeFunction } from '../server/edge-function'
import { claims } from './adverts/claims'
import { rejections } from './adverts/rejections'

/** Issues a signed claim for an ad that is about to be shown. The callback of the ad network returns the claim. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return errorResponse(401, 'Not signed in')
  const { channel, platform, placement_id, client_request_id } = body
  if (!isText(platform) || !isText(placement_id))
    return errorResponse(400, 'platform and placement_id must be non-empty strings')
  if (!isUuid(client_request_id)) return errorResponse(400, 'client_request_id must be a UUID')
  // Every channel but exactly "ADMOB", a missing one included, counts as Pangle.
  const type = channel === 'ADMOB' ? 'ADMOB_CLAIM' : 'PANGLE_CLAIM'
  try {
    const [reward] = await database.rows<{ id: string; expires_at: string }>(
      'select id, expires_at from server.create_ad_reward($1, $2, $3)',
      [userId, type, client_request_id],
    )
    const { id, expires_at } = reward!
    // `usedBy` binds the token to the network's callback; the two callbacks for short films refuse
    // it.
    return Response.json({
      reference: { type, id },
      platform,
      signed_token: claims.sign({ id, usedBy: 'network' }),
      expires_at,
    })
  } catch (error) {
    return rejectionResponse(error, rejections)
  }
}
