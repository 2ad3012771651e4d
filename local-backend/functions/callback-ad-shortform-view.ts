import { refuse, type EdgeFunction } from '../server/edge-function'
import { claims } from './adverts/claims'

interface Status {
  readonly state: string
  readonly grant: { readonly amount: string } | null
}

/** A short film was watched to its end. An answer that was lost may be asked for again. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  const claim = claims.read(body.token)
  if (claim?.usedBy !== 'viewer') return refuse(400, 'We have not made this token')
  const owner = 'select from ad_rewards where id = $1 and user_id = $2'
  if ((await database.rows(owner, [claim.id, userId])).length === 0)
    return refuse(403, 'Somebody else has watched this')
  const [row] = await database.rows<{ status: Status }>('select server.settle_ad_reward($1, $2) as status', [
    claim.id,
    'GRANTED',
  ])
  const { status } = row!
  return Response.json({
    ok: status.state === 'GRANTED',
    reward_added: Number(status.grant?.amount ?? 0),
    impression_id: claim.id,
    new_bonus: null,
    reward: status,
  })
}
