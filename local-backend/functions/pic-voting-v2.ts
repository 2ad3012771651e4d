import { refuse, type EdgeFunction } from '../server/edge-function'
import { castVote, isId } from './voting/cast-vote'

/** A vote of the picture portal: bonus goes first, then star candy. How they are split is decided here. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  const { vote_id, vote_item_id, amount, user_id } = body
  if (user_id !== userId) return refuse(403, 'A vote is cast by the signed-in person')
  if (!isId(vote_id) || !isId(vote_item_id)) return refuse(400, 'vote_id and vote_item_id must be ids')
  if (!isId(amount)) return refuse(400, 'amount must be a positive whole number')
  const currencies = ['BONUS_STAR_CANDY', 'STAR_CANDY']
  return castVote(database, 'cast_vote($1, $2, $3, $4, $5)', [userId, vote_id, vote_item_id, amount, currencies])
}
