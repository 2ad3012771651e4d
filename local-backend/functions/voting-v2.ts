import { isUuid, refuse, type EdgeFunction } from '../server/edge-function'
import { castVote, isId } from './voting/cast-vote'

/** A vote of the vote portal: cotton candy goes first, then bonus, then star candy. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  const { vote_id, vote_item_id, amount, request_id } = body
  if (!isId(vote_id) || !isId(vote_item_id)) return refuse(400, 'vote_id and vote_item_id must be ids')
  if (typeof amount !== 'string' || !/^[1-9]\d{0,15}$/.test(amount)) {
    return refuse(400, 'amount must be the text of a positive whole number')
  }
  if (!isUuid(request_id)) return refuse(400, 'request_id must be a UUID')
  const currencies = ['COTTON_CANDY', 'BONUS_STAR_CANDY', 'STAR_CANDY']
  const values = [userId, vote_id, vote_item_id, amount, currencies, request_id.toLowerCase()]
  return castVote(database, 'cast_vote($1, $2, $3, $4, $5, $6)', values)
}
