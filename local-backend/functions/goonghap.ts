import { createHash } from 'node:crypto'

import { isText, refuse, type EdgeFunction } from '../server/edge-function'
import { storeReading } from './readings/store'
import { readingIn } from './readings/words'

interface Asked {
  readonly artist_id: string
  readonly idol_birth_date: string | null
  readonly user_birth_date: string
  readonly user_birth_time: string | null
  readonly gender: string | null
}

/** The same birth data always gives the same score, from 50 to 100. */
function scoreOf(asked: Asked): number {
  const { artist_id, idol_birth_date, user_birth_date, user_birth_time, gender } = asked
  const facts = [artist_id, idol_birth_date, user_birth_date, user_birth_time, gender].join('|')
  return 50 + (createHash('sha256').update(facts).digest().readUInt16BE() % 51)
}

/** Computes a pending reading in Korean and English. Idempotent. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  const { goonghap_id: id } = body
  if (!isText(id)) return refuse(400, 'goonghap_id must be a text')
  return database.transaction(async (own) => {
    await own.rows('select server.ensure_member($1)', [userId])
    const wanted = 'select * from goonghap_results where id = $1 and user_id = $2 for update'
    const [asked] = await own.rows<Asked & { status: string }>(wanted, [id, userId])
    if (!asked) return refuse(404, 'There is no such reading')
    if (asked.status === 'completed') return Response.json({ success: true })
    const score = scoreOf(asked)
    const { goonghap_summary, details, tips } = readingIn('ko', score)
    await own.rows(
      `update goonghap_results set status = 'completed', completed_at = now(), error_message = null,
        score = $2, goonghap_summary = $3, details = $4, tips = $5 where id = $1`,
      [id, score, goonghap_summary, details, tips],
    )
    for (const language of ['ko', 'en']) await storeReading(own, id, language, score)
    return Response.json({ success: true })
  })
}
