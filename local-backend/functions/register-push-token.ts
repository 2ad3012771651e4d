import { isText, refuse, type EdgeFunction } from '../server/edge-function'

/** Stores the push token of the caller's device, which belongs to the user who signed in last. Ignores withdrawn users. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  const { platform, token, device_locale } = body
  if (!isText(token) || !isText(platform)) return refuse(400, 'platform and token must be texts')
  if (device_locale && !isText(device_locale)) return refuse(400, 'device_locale must be a text')
  await database.rows(
    `insert into push_tokens (token, user_id, platform, device_locale)
    select $1, id, $3, $4 from user_profiles where id = $2 and deleted_at is null for share
    on conflict (token) do update set user_id = excluded.user_id, platform = excluded.platform,
      device_locale = excluded.device_locale, updated_at = now()`,
    [token, userId, platform, device_locale],
  )
  return Response.json({ success: true })
}
