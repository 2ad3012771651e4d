import { refuse, type EdgeFunction } from '../server/edge-function'
import { storeReading } from './readings/store'

/** Puts a finished reading into one more language. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  await database.rows('select server.ensure_member($1)', [userId])
  const { goonghap_id: id, language } = body
  if (typeof language !== 'string' || !/^[a-z]{2,3}([-_][A-Za-z]{2,4})?$/.test(language)) {
    return refuse(400, 'This is no language')
  }
  const [reading] = await database.rows<{ score: number }>(
    `select score from goonghap_results where id = $1 and user_id = $2 and status = 'completed'`,
    [id, userId],
  )
  if (!reading) return refuse(404, 'There is no such reading')
  await storeReading(database, String(id), language, reading.score)
  return Response.json({ success: true })
}
