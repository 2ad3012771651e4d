import { isUuid, errorResponse, type EdgeFunction } from '../server/edge-function'
import { castVote, isId } from './voting/cast-vote'

/**
 * Casts a vote of the vote portal. Spends cotton candy first, then bonus star candy, then star candy. The idempotency
 * key is `request_id`.
 */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return errorResponse(401, 'Not signed in')
  const { vote_id, vote_item_id, amount, request_id } = body
  if (!isId(vote_id) || !isId(vote_item_id)) return errorResponse(400, 'vote_id and vote_item_id must be ids')
  if (typeof amount !== 'string' || !/^[1-9]\d{0,15}$/.test(amount)) {
    return errorResponse(400, 'amount must be a positive integer as a string')
  }
  if (!isUuid(request_id)) return errorResponse(400, 'request_id must be a UUID')
  const currencies = ['COTTON_CANDY', 'BONUS_STAR_CANDY', 'STAR_CANDY']
  const values = [userId, vote_id, vote_item_id, amount, currencies, request_id.toLowerCase()]
  return castVote(database, 'cast_vote($1, $2, $3, $4, $5, $6)', values)
}
