/*
 * Checks a partner vote request before it reaches castVote: sign-in first, then the match of
 * user_id, then the shape of the numbers. The split between the currencies goes on as sent and is
 * not compared with amount here, so the price is decided behind castVote.
 */
import { errorResponse, type EdgeFunction } from '../server/edge-function'
import { castVote, isId } from './voting/cast-vote'

/**
 * Zero is allowed because one currency may pay for everything, such as 5 votes for 0 star candy
 * and 5 bonus star candy.
 */
const isUsage = (value: unknown) => value === 0 || isId(value)

/** Casts a vote in a vote of the partner. The application chooses how to split the price between the currencies. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return errorResponse(401, 'Not signed in')
  const { vote_id, vote_item_id, amount, star_candy_usage, star_candy_bonus_usage, user_id } = body
  if (user_id !== userId) return errorResponse(403, 'user_id must be the signed-in user')
  if (!isId(vote_id) || !isId(vote_item_id)) return errorResponse(400, 'vote_id and vote_item_id must be ids')
  if (!isId(amount)) return errorResponse(400, 'amount must be a positive integer')
  if (!isUsage(star_candy_usage) || !isUsage(star_candy_bonus_usage)) {
    return errorResponse(400, 'star_candy_usage and star_candy_bonus_usage must be integers of 0 or more')
  }
  // The values must stay in the order of $1 to $6.
  return castVote(
    database,
    'cast_partner_vote($1, $2, $3, $4, $5, $6)',
    [userId, vote_id, vote_item_id, amount, star_candy_usage, star_candy_bonus_usage],
    () => Response.json({ retryable: true }, { status: 429 }),
  )
}
