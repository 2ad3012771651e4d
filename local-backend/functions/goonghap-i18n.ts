import { isText, refuse, type EdgeFunction } from '../server/edge-function'
import { storeReading } from './readings/store'

/** Translates a completed reading into one more language. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  const { goonghap_id: id, language } = body
  if (!isText(id)) return refuse(400, 'goonghap_id must be a text')
  if (typeof language !== 'string' || !/^[a-z]{2,3}([-_][A-Za-z]{2,4})?$/.test(language)) {
    return refuse(400, 'This is no language')
  }
  return database.transaction(async (own) => {
    await own.rows('select server.ensure_member($1)', [userId])
    const [reading] = await own.rows<{ score: number }>(
      `select score from goonghap_results where id = $1 and user_id = $2 and status = 'completed'`,
      [id, userId],
    )
    if (!reading) return refuse(404, 'There is no such reading')
    await storeReading(own, id, language, reading.score)
    return Response.json({ success: true })
  })
}
