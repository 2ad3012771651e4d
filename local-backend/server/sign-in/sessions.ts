import { randomBytes } from 'node:crypto'

import { signToken } from '../caller'
import type { Database } from '../database'
import { userOf, type Person } from './users'

interface Owner {
  readonly database: Database
  /** Seconds that a new access token lives. */
  readonly tokenLife: () => number
  /** The address of the backend, as whoever asks knows it. */
  readonly address: string
}

async function answer({ database, tokenLife, address }: Owner, person: Person, sessionId: string, provider: string) {
  const refreshToken = randomBytes(12).toString('base64url')
  await database.rows('insert into auth.refresh_tokens (token, session_id) values ($1, $2)', [refreshToken, sessionId])
  const user = userOf(person)
  const now = Math.floor(Date.now() / 1_000)
  const expiresAt = now + tokenLife()
  const claims = {
    iss: `${address}/auth/v1`,
    aud: user.aud,
    role: user.role,
    sub: user.id,
    email: user.email,
    app_metadata: user.app_metadata,
    provider,
    session_id: sessionId,
    iat: now,
    exp: expiresAt,
  }
  return {
    access_token: await signToken(claims),
    token_type: 'bearer',
    expires_in: tokenLife(),
    expires_at: expiresAt,
    refresh_token: refreshToken,
    user,
  }
}

export async function beginSession(owner: Owner, { id }: Person, provider: string) {
  const signedIn = 'update auth.users set last_sign_in_at = now() where id = $1 returning *'
  const [person] = await owner.database.rows<Person>(signedIn, [id])
  const begin = 'insert into auth.sessions (user_id, provider) values ($1, $2) returning id'
  const [session] = await owner.database.rows<{ id: string }>(begin, [id, provider])
  return answer(owner, person!, session!.id, provider)
}

/**
 * Every refresh token works once. It may come again for ten seconds, and as long as no later one has been used, because
 * its answer may have been lost on the way; otherwise that means a stolen token, and the session ends.
 */
export async function refreshSession(owner: Owner, token: unknown) {
  const take = `update auth.refresh_tokens r set used_at = coalesce(used_at, now()) from auth.sessions s
    where r.token = $1 and s.id = r.session_id
    returning s.id, s.provider, s.user_id, r.used_at < now() - interval '10 seconds' and exists (
      select from auth.refresh_tokens later where later.session_id = s.id and later.used_at > r.used_at) as stolen`
  const [session] = await owner.database.rows<{ id: string; provider: string; user_id: string; stolen: boolean }>(
    take,
    [String(token)],
  )
  if (!session) return 'unknown'
  if (session.stolen) {
    await owner.database.rows('delete from auth.sessions where id = $1', [session.id])
    return 'used'
  }
  const [person] = await owner.database.rows<Person>('select * from auth.users where id = $1', [session.user_id])
  return answer(owner, person!, session.id, session.provider)
}

const ends = {
  local: 'id = $2',
  others: 'id <> $2',
  global: 'true',
}

export async function endSessions(database: Database, userId: string, sessionId: unknown, scope: string) {
  const which = ends[scope === 'local' || scope === 'others' ? scope : 'global']
  await database.rows(`delete from auth.sessions where user_id = $1 and ($2::uuid is null or ${which})`, [
    userId,
    sessionId,
  ])
}
