import type { EdgeFunction } from '../server/edge-function'

/** Gives the caller another name, unless somebody has it. */
export const handle: EdgeFunction = async ({ userId, body, database }) => {
  if (!userId) return Response.json({ error: 'Nobody is signed in' }, { status: 401 })
  await database.rows('select server.ensure_member($1)', [userId])
  const { nickname } = body
  if (typeof nickname !== 'string' || !/^[\w가-힣ぁ-ゔァ-ヴー々〆〤一-龥]{1,20}$/.test(nickname)) {
    return Response.json({ error: 'This is no nickname' }, { status: 400 })
  }
  const [row] = await database.rows<{ profile: object }>(
    `update user_profiles set nickname = $2, updated_at = now()
    where id = $1 and not exists (select from user_profiles where nickname = $2 and id <> $1 and deleted_at is null)
    returning to_jsonb(user_profiles) as profile`,
    [userId, nickname],
  )
  return row ? Response.json({ data: row.profile }) : Response.json({ error: 'The name is taken' }, { status: 409 })
}
