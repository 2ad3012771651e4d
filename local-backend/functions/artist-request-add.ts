import type { EdgeFunction } from '../server/edge-function'

const refuse = (status: number, code: string, message: string, details?: object) =>
  Response.json({ success: false, error: { code, message, ...(details && { details }) } }, { status })

/** Asks for an artist to take part in a vote: once for each person, and twenty times a day at most. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return refuse(401, 'UNAUTHORIZED', 'Nobody is signed in')
  const { vote_id, artist_id } = body
  if (!Number.isSafeInteger(vote_id) || !Number.isSafeInteger(artist_id)) {
    return refuse(400, 'BAD_REQUEST', 'vote_id and artist_id must be whole numbers')
  }
  return database.transaction(async (own) => {
    await own.rows('select server.lock_member($1)', [userId]) // requests of one person come one after the other
    const [known] = await own.rows<{ artist: boolean; vote: boolean; today: number }>(
      `select exists (select from artist where id = $1 and id <> 0 and deleted_at is null) as artist,
        exists (select from vote where id = $2 and deleted_at is null and visible_at <= now() and stop_at > now()) as vote,
        (select count(*)::int from vote_item_request_users where user_id = $3 and created_at > now() - interval '1 day')
          as today`,
      [artist_id, vote_id, userId],
    )
    if (!known?.artist) return refuse(404, 'ARTIST_NOT_FOUND', 'There is no such artist')
    if (!known.vote) return refuse(404, 'VOTE_NOT_FOUND', 'There is no such vote, or it is over')
    if (known.today >= 20) {
      return refuse(429, 'RATE_LIMITED', 'No more requests today', { reason: 'artist_request_ip_quota' })
    }
    const [made] = await own.rows<{ request: object }>(
      `insert into vote_item_request_users (vote_id, artist_id, user_id) values ($1, $2, $3)
      on conflict do nothing returning to_jsonb(vote_item_request_users) as request`,
      [vote_id, artist_id, userId],
    )
    if (!made) return refuse(409, 'ALREADY_REQUESTED', 'This person has asked for this artist')
    return Response.json({ success: true, data: made.request })
  })
}
