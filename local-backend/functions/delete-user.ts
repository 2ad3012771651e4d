/*
 * Withdraws the account through `server.withdraw`. The body must repeat the id of the signed-in
 * user, or the request ends with 403 and nothing changes.
 */
import type { EdgeFunction } from '../server/edge-function'

/** Deletes the account of the signed-in user. */
export const handle: EdgeFunction = async ({ userId, body, database }) => {
  if (!userId) return Response.json({ error: 'Not signed in' }, { status: 401 })
  if (body.userId !== userId) {
    return Response.json({ error: 'Users can delete only their own account' }, { status: 403 })
  }
  await database.rows('select server.withdraw($1)', [userId])
  return Response.json({ success: true })
}
