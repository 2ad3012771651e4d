import { errorResponse, type EdgeFunction } from '../server/edge-function'
import { isId } from './voting/cast-vote'

/** Returns the number of bonus votes that the user has cast in a partner's vote today. */
export const handle: EdgeFunction = async ({ query, userId, database }) => {
  if (!userId) return errorResponse(401, 'Not signed in')
  if (query.get('user_id') !== userId) return errorResponse(403, 'user_id must be the signed-in user')
  const voteId = Number(query.get('vote_id'))
  if (!isId(voteId)) return errorResponse(400, 'vote_id must be an id')
  const [row] = await database.rows<{ count: string }>('select server.bonus_votes_today($1, $2) as count', [
    userId,
    voteId,
  ])
  return Response.json({ dailyVoteCount: Number(row?.count) })
}
