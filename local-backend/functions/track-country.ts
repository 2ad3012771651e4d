import { createHash } from 'node:crypto'

import type { EdgeFunction } from '../server/edge-function'

/** Answers a mark of the caller's network that does not tell the address, and keeps where a person signs in from. */
export const handle: EdgeFunction = async ({ headers, userId, ip, database }) => {
  const country = headers.get('cf-ipcountry')
  if (userId && country) {
    await database.rows('update user_profiles set country_code = $2 where id = $1 and deleted_at is null', [
      userId,
      country,
    ])
  }
  return Response.json({ ip_hash: createHash('sha256').update(`quorvi ${ip}`).digest('hex') })
}
