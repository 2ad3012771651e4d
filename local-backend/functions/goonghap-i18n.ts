/*
 * Stores a completed reading in another language. The saved score is passed to `storeReading`, so
 * it is not computed again and stays the same in each language.
 */
import { isText, errorResponse, type EdgeFunction } from '../server/edge-function'
import { storeReading } from './readings/store'

/** Translates a completed reading into one more language. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return errorResponse(401, 'Not signed in')
  const { goonghap_id: id, language } = body
  if (!isText(id)) return errorResponse(400, 'goonghap_id must be a non-empty string')
  // Accepts "en", "pt-BR" and "zh_Hant", but not "EN" or "english".
  if (typeof language !== 'string' || !/^[a-z]{2,3}([-_][A-Za-z]{2,4})?$/.test(language)) {
    return errorResponse(400, 'language must be a language code')
  }
  return database.transaction(async (transaction) => {
    await transaction.rows('select server.ensure_member($1)', [userId])
    // An unknown id, a reading of another user and one that is not completed all give the same
    // 404.
    const [reading] = await transaction.rows<{ score: number }>(
      `select score from goonghap_results where id = $1 and user_id = $2 and status = 'completed'`,
      [id, userId],
    )
    if (!reading) return errorResponse(404, 'There is no such reading')
    await storeReading(transaction, id, language, reading.score)
    return Response.json({ success: true })
  })
}
