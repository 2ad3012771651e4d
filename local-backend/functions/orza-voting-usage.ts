import { refuse, type EdgeFunction } from '../server/edge-function'
import { isId } from './voting/cast-vote'

/** How many bonus votes the person has cast in a partner's vote today. */
export const handle: EdgeFunction = async ({ query, userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  if (query.get('user_id') !== userId) return refuse(403, 'Everyone sees only their own votes')
  const voteId = Number(query.get('vote_id'))
  if (!isId(voteId)) return refuse(400, 'vote_id must be an id')
  const [row] = await database.rows<{ count: string }>('select server.bonus_votes_today($1, $2) as count', [
    userId,
    voteId,
  ])
  return Response.json({ dailyVoteCount: Number(row?.count) })
}
