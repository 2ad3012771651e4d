/*
 * Links a device token to the signed-in user with a single statement, so a token has one row and
 * moves along when another user signs in on the device.
 */
import { isText, errorResponse, type EdgeFunction } from '../server/edge-function'

/** Stores the push token of a device for the user who signed in there last. Ignores withdrawn users. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return errorResponse(401, 'Not signed in')
  const { platform, token, device_locale } = body
  if (!isText(token) || !isText(platform)) return errorResponse(400, 'platform and token must be non-empty strings')
  if (device_locale && !isText(device_locale)) return errorResponse(400, 'device_locale must be a string')
  // A withdrawn user selects no row, so nothing is stored and the answer is still a success. The
  // share lock makes a concurrent withdrawal wait until the token is written.
  await database.rows(
    `insert into push_tokens (token, user_id, platform, device_locale)
    select $1, id, $3, $4 from user_profiles where id = $2 and deleted_at is null for share
    on conflict (token) do update set user_id = excluded.user_id, platform = excluded.platform,
      device_locale = excluded.device_locale, updated_at = now()`,
    [token, userId, platform, device_locale],
  )
  return Response.json({ success: true })
}
