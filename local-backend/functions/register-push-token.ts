import { refuse, type EdgeFunction } from '../server/edge-function'

/** Remembers where pushes for the caller go. A phone belongs to whoever signed in on it last; nobody who has left has any. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  const { platform, token, device_locale } = body
  if (typeof token !== 'string' || !token || typeof platform !== 'string') {
    return refuse(400, 'platform and token must be texts')
  }
  await database.rows(
    `insert into push_tokens (token, user_id, platform, device_locale)
    select $1, id, $3, $4 from user_profiles where id = $2 and deleted_at is null
    on conflict (token) do update set user_id = excluded.user_id, platform = excluded.platform,
      device_locale = excluded.device_locale, updated_at = now()`,
    [token, userId, platform, device_locale],
  )
  return Response.json({ success: true })
}
