import type { EdgeFunction } from '../server/edge-function'

/** Ends the caller's own account; nobody can do that for somebody else. */
export const handle: EdgeFunction = async ({ userId, body, database }) => {
  if (!userId) return Response.json({ error: 'Nobody is signed in' }, { status: 401 })
  if (body.userId !== userId) {
    return Response.json({ error: 'This is somebody else' }, { status: 403 })
  }
  await database.rows('select server.withdraw($1)', [userId])
  return Response.json({ success: true })
}
