import { createHash } from 'node:crypto'

import type { EdgeFunction } from '../server/edge-function'

/** Stores the country of the signed-in user, and returns a hash of the IP address. */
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
