/*
 * Settles the reward of a short film after checking the token and its owner. The owner must be
 * checked first, because `server.settle_ad_reward` is not given the user.
 */
import { errorResponse, type EdgeFunction } from '../server/edge-function'
import { claims } from './adverts/claims'

interface Status {
  readonly state: string
  readonly grant: { readonly amount: string } | null
}

/** Grants the candy for a short film that was watched to its end. Idempotent. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return errorResponse(401, 'Not signed in')
  const claim = claims.verify(body.token)
  if (claim?.usedBy !== 'viewer') return errorResponse(400, 'The token is invalid')
  const owner = 'select from ad_rewards where id = $1 and user_id = $2'
  if ((await database.rows(owner, [claim.id, userId])).length === 0)
    return errorResponse(403, 'The token belongs to another user')
  const [row] = await database.rows<{ status: Status }>('select server.settle_ad_reward($1, $2) as status', [
    claim.id,
    'GRANTED',
  ])
  const { status } = row!
  // The answer follows the state that the database returns: a reward that was not granted gives
  // `ok: false`, and a null grant counts as 0 candy added.
  return Response.json({
    ok: status.state === 'GRANTED',
    reward_added: Number(status.grant?.amount ?? 0),
    impression_id: claim.id,
    new_bonus: null,
    reward: status,
  })
}
