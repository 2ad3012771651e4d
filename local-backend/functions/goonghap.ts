/*
 * Completes a reading from the birth data in its row. The score is derived first, the Korean texts
 * and the new status go into the row, and `storeReading` then saves both languages. All this is
 * one transaction, so a failure leaves the reading pending.
 */
import { createHash } from 'node:crypto'

import { isText, errorResponse, type EdgeFunction } from '../server/edge-function'
import { storeReading } from './readings/store'
import { readingIn } from './readings/texts'

interface ReadingInput {
  readonly artist_id: string
  readonly idol_birth_date: string | null
  readonly user_birth_date: string
  readonly user_birth_time: string | null
  readonly gender: string | null
}

/** The same birth data always gives the same score, from 50 to 100. */
function scoreOf(input: ReadingInput): number {
  const { artist_id, idol_birth_date, user_birth_date, user_birth_time, gender } = input
  // `join` turns null into an empty text but keeps the separators. Changing the order or the
  // separator would change the scores.
  const text = [artist_id, idol_birth_date, user_birth_date, user_birth_time, gender].join('|')
  // The first two bytes of the hash give 0 to 65535, and the remainder 0 to 50: 1000 % 51 is 31,
  // so the score is 81.
  return 50 + (createHash('sha256').update(text).digest().readUInt16BE() % 51)
}

/** Computes a pending reading in Korean and English. Idempotent. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return errorResponse(401, 'Not signed in')
  const { goonghap_id: id } = body
  if (!isText(id)) return errorResponse(400, 'goonghap_id must be a non-empty string')
  return database.transaction(async (transaction) => {
    await transaction.rows('select server.ensure_member($1)', [userId])
    // The lock makes a parallel call for the same reading wait; it then finds the status
    // `completed` and writes nothing.
    const select = 'select * from goonghap_results where id = $1 and user_id = $2 for update'
    const [reading] = await transaction.rows<ReadingInput & { status: string }>(select, [id, userId])
    if (!reading) return errorResponse(404, 'There is no such reading')
    if (reading.status === 'completed') return Response.json({ success: true })
    const score = scoreOf(reading)
    const { goonghap_summary, details, tips } = readingIn('ko', score)
    await transaction.rows(
      `update goonghap_results set status = 'completed', completed_at = now(), error_message = null,
        score = $2, goonghap_summary = $3, details = $4, tips = $5 where id = $1`,
      [id, score, goonghap_summary, details, tips],
    )
    for (const language of ['ko', 'en']) await storeReading(transaction, id, language, score)
    return Response.json({ success: true })
  })
}
