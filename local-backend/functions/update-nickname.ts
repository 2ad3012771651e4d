/*
 * Checks the form of a nickname here and leaves the check for duplicates to the database function
 * that renames the user.
 */
import type { EdgeFunction } from '../server/edge-function'

/** Changes the nickname of the signed-in user, unless another user has it. */
export const handle: EdgeFunction = async ({ userId, body, database }) => {
  if (!userId) return Response.json({ error: 'Not signed in' }, { status: 401 })
  const { nickname } = body
  // Allows 1 to 20 characters without spaces. Hangul must be whole syllables, so a single ㅋ is
  // rejected.
  if (typeof nickname !== 'string' || !/^[\w가-힣ぁ-ゔァ-ヴー々〆〤一-龥]{1,20}$/.test(nickname)) {
    return Response.json({ error: 'The nickname is invalid' }, { status: 400 })
  }
  const rename = 'select to_jsonb(profile) as profile from server.rename_member($1, $2) profile'
  const [row] = await database.rows<{ profile: object }>(rename, [userId, nickname])
  // No row means that the name was not changed, which is answered with 409.
  return row ? Response.json({ data: row.profile }) : Response.json({ error: 'The nickname is taken' }, { status: 409 })
}
