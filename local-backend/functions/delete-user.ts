import type { EdgeFunction } from '../server/edge-function'

/** Marks the caller's own account as withdrawn; nobody can do that for somebody else. */
export const handle: EdgeFunction = async ({ userId, body, database }) => {
  if (!userId) return Response.json({ error: 'Nobody is signed in' }, { status: 401 })
  if ((body as { userId?: unknown } | null)?.userId !== userId) {
    return Response.json({ error: 'This is somebody else' }, { status: 403 })
  }
  await database.rows('update user_profiles set deleted_at = now(), updated_at = now() where id = $1', [userId])
  return Response.json({ success: true })
}
