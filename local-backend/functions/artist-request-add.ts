/*
 * Stores one artist request in a single transaction: it locks the user, reads artist, vote and
 * recent requests in one query, and then inserts. The first check that fails decides the answer.
 */
import type { EdgeFunction } from '../server/edge-function'

const errorResponse = (status: number, code: string, message: string, details?: object) =>
  Response.json({ success: false, error: { code, message, ...(details && { details }) } }, { status })

/** Requests that an artist be added to a vote. A user can request each artist once a vote, and 20 a day in total. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return errorResponse(401, 'UNAUTHORIZED', 'Not signed in')
  const { vote_id, artist_id } = body
  // Refuses numeric strings, fractions and missing values too, so the queries get only whole
  // numbers that JavaScript holds exactly.
  if (!Number.isSafeInteger(vote_id) || !Number.isSafeInteger(artist_id)) {
    return errorResponse(400, 'BAD_REQUEST', 'vote_id and artist_id must be integers')
  }
  return database.transaction(async (transaction) => {
    // Must come before the count: two parallel requests that both read 19 would both insert and
    // make 21.
    await transaction.rows('select server.lock_member($1)', [userId]) // serialises the user's requests
    // `today` covers the last 24 hours, not the calendar day. Artist 0 counts as missing even if
    // it has a row.
    const [found] = await transaction.rows<{ artist: boolean; vote: boolean; today: number }>(
      `select exists (select from artist where id = $1 and id <> 0 and deleted_at is null) as artist,
        exists (select from vote where id = $2 and deleted_at is null and visible_at <= now() and stop_at > now()) as vote,
        (select count(*)::int from vote_item_request_users where user_id = $3 and created_at > now() - interval '1 day')
          as today`,
      [artist_id, vote_id, userId],
    )
    if (!found?.artist) return errorResponse(404, 'ARTIST_NOT_FOUND', 'There is no such artist')
    if (!found.vote) return errorResponse(404, 'VOTE_NOT_FOUND', 'There is no such vote, or it is over')
    // Checked before the insert, so at the limit even a repeated request gets 429 and not 409.
    if (found.today >= 20) {
      return errorResponse(429, 'RATE_LIMITED', 'No more requests today', { reason: 'artist_request_ip_quota' })
    }
    // On a conflict nothing is inserted and no row comes back, which is how a duplicate is
    // recognised.
    const [inserted] = await transaction.rows<{ request: object }>(
      `insert into vote_item_request_users (vote_id, artist_id, user_id) values ($1, $2, $3)
      on conflict do nothing returning to_jsonb(vote_item_request_users) as request`,
      [vote_id, artist_id, userId],
    )
    if (!inserted) return errorResponse(409, 'ALREADY_REQUESTED', 'The user has already requested this artist')
    return Response.json({ success: true, data: inserted.request })
  })
}
