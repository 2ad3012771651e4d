/*
 * Checks the user and the numbers of a portal vote, then passes them to castVote with a fixed list
 * of currencies, so the client has no say in how the vote is paid.
 */
import { errorResponse, type EdgeFunction } from '../server/edge-function'
import { castVote, isId } from './voting/cast-vote'

/** Casts a vote of the pic portal. Spends bonus star candy first, then star candy. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return errorResponse(401, 'Not signed in')
  const { vote_id, vote_item_id, amount, user_id } = body
  if (user_id !== userId) return errorResponse(403, 'user_id must be the signed-in user')
  if (!isId(vote_id) || !isId(vote_item_id)) return errorResponse(400, 'vote_id and vote_item_id must be ids')
  if (!isId(amount)) return errorResponse(400, 'amount must be a positive integer')
  // The order of this list is the order of spending: with 500 bonus star candy, a vote of 520
  // takes those 500 and 20 star candy. Cotton candy is not listed and stays untouched.
  const currencies = ['BONUS_STAR_CANDY', 'STAR_CANDY']
  return castVote(database, 'cast_vote($1, $2, $3, $4, $5)', [userId, vote_id, vote_item_id, amount, currencies])
}
