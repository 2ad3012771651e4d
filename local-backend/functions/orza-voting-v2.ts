import { refuse, type EdgeFunction } from '../server/edge-function'
import { castVote, isId } from './voting/cast-vote'

const isUsage = (value: unknown) => value === 0 || isId(value)

/** A vote for the partner's award. The caller says how it is paid, and hears when that is not possible any more. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  const { vote_id, vote_item_id, amount, star_candy_usage, star_candy_bonus_usage, user_id } = body
  if (user_id !== userId) return refuse(403, 'A vote is cast by the signed-in person')
  if (!isId(vote_id) || !isId(vote_item_id)) return refuse(400, 'vote_id and vote_item_id must be ids')
  if (!isId(amount)) return refuse(400, 'amount must be a positive whole number')
  if (!isUsage(star_candy_usage) || !isUsage(star_candy_bonus_usage)) {
    return refuse(400, 'star_candy_usage and star_candy_bonus_usage must be whole numbers')
  }
  return castVote(
    database,
    'cast_partner_vote($1, $2, $3, $4, $5, $6)',
    [userId, vote_id, vote_item_id, amount, star_candy_usage, star_candy_bonus_usage],
    () => Response.json({ retryable: true }, { status: 429 }),
  )
}
