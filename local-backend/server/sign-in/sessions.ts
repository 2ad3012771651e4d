import { randomBytes } from 'node:crypto'

import { signToken } from '../caller'
import type { Database } from '../database'
import { toUserJson, type AuthUser } from './users'

interface Issuer {
  readonly database: Database
  /** The lifetime of a new access token, in seconds. */
  readonly tokenLife: () => number
  /** The URL under which the client reaches this backend. */
  readonly baseUrl: string
}

/** Issues an access token and a refresh token. */
async function issueTokens(
  { database, tokenLife, baseUrl }: Issuer,
  authUser: AuthUser,
  sessionId: string,
  provider: string,
) {
  const refreshToken = randomBytes(12).toString('base64url')
  await database.rows('insert into auth.refresh_tokens (token, session_id) values ($1, $2)', [refreshToken, sessionId])
  const user = toUserJson(authUser)
  const now = Math.floor(Date.now() / 1_000)
  const expiresAt = now + tokenLife()
  const claims = {
    iss: `${baseUrl}/auth/v1`,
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

export async function createSession(issuer: Issuer, { id }: AuthUser, provider: string) {
  const update = 'update auth.users set last_sign_in_at = now() where id = $1 returning *'
  const [user] = await issuer.database.rows<AuthUser>(update, [id])
  const insert = 'insert into auth.sessions (user_id, provider) values ($1, $2) returning id'
  const [session] = await issuer.database.rows<{ id: string }>(insert, [id, provider])
  return issueTokens(issuer, user!, session!.id, provider)
}

/**
 * A refresh token works once. A repeated use is accepted within ten seconds, and later too if no newer token of the
 * session was used, because the response may have been lost. Otherwise the token was stolen, and the session ends.
 */
export async function refreshSession(issuer: Issuer, token: unknown) {
  const markUsed = `update auth.refresh_tokens r set used_at = coalesce(used_at, now()) from auth.sessions s
    where r.token = $1 and s.id = r.session_id
    returning s.id, s.provider, s.user_id, r.used_at < now() - interval '10 seconds' and exists (
      select from auth.refresh_tokens later where later.session_id = s.id and later.used_at > r.used_at) as stolen`
  const [session] = await issuer.database.rows<{ id: string; provider: string; user_id: string; stolen: boolean }>(
    markUsed,
    [String(token)],
  )
  if (!session) return 'unknown'
  if (session.stolen) {
    await issuer.database.rows('delete from auth.sessions where id = $1', [session.id])
    return 'used'
  }
  const [user] = await issuer.database.rows<AuthUser>('select * from auth.users where id = $1', [session.user_id])
  return issueTokens(issuer, user!, session.id, session.provider)
}

/** The sessions to revoke, by the scope of the sign-out. */
const scopeConditions = {
  local: 'id = $2',
  others: 'id <> $2',
  global: 'true',
}

export async function revokeSessions(database: Database, userId: string, sessionId: unknown, scope: string) {
  const condition = scopeConditions[scope === 'local' || scope === 'others' ? scope : 'global']
  await database.rows(`delete from auth.sessions where user_id = $1 and ($2::uuid is null or ${condition})`, [
    userId,
    sessionId,
  ])
}
