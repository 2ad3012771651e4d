/*
 * Turns HTTP requests for signing in, refreshing, reading the user and signing out into calls to
 * the user, session and browser sign-in functions. Each grant of `/token` first settles who the
 * user is and then answers with tokens, while `/user` and `/logout` start from the claims of the
 * caller's access token. Failures leave as thrown errors with a code in the body.
 */
import { Hono, type Context } from 'hono'

import { baseUrl } from '../base-url'
import { objectOf } from '../body'
import { callerOf, type Caller } from '../caller'
import type { Database } from '../database'
import { HttpError } from '../http-error'
import { approveSignIn, exchangeCode, providerPage } from './browser-sign-in'
import { createSession, revokeSessions, refreshSession } from './sessions'
import { findByIdToken, findByPassword, toUserJson, type AuthUser } from './users'

const authError = (status: number, error: string, message: string) =>
  new HttpError(status, { code: status, error_code: error, msg: message, message })

/**
 * The keys are the strings that `refreshSession` returns on failure, so a new failure there needs
 * an entry here.
 */
const refreshErrors = {
  unknown: authError(400, 'refresh_token_not_found', 'Invalid Refresh Token: Refresh Token Not Found'),
  used: authError(400, 'refresh_token_already_used', 'Invalid Refresh Token: Already Used'),
}

/** Returns the signed-in user's claims, or throws. */
async function requireUser(context: Context): Promise<Caller & { userId: string }> {
  // A token that cannot be accepted gives 403, whereas a caller without a user gives 401 below.
  const caller = await callerOf(context.req.raw.headers).catch((error: Error) => {
    throw authError(403, 'bad_jwt', error.message)
  })
  if (caller.userId === null) throw authError(401, 'no_authorization', 'This endpoint requires a Bearer token')
  // Repeating `userId` after the null check gives the result the narrower type `string`.
  return { ...caller, userId: caller.userId }
}

/** Sign-in by password (for tests), by a provider's id token and in the browser; refreshing and revoking sessions. */
export function signInRoutes(world: { database: Database; tokenLife: () => number }): Hono {
  const { database } = world
  const routes = new Hono()

  routes.post('/token', async (context) => {
    // The body is read before the grant is looked at, so a malformed body gives `bad_json` even
    // for an unknown grant.
    const body = await objectOf(context.req.raw).catch(() => {
      throw authError(400, 'bad_json', 'The body must be a JSON object')
    })
    const grant = context.req.query('grant_type')
    // The URL is taken from each request because it ends up in the `iss` claim of the access
    // token.
    const issuer = { ...world, baseUrl: baseUrl(context.req.raw) }
    if (grant === 'refresh_token') {
      const session = await refreshSession(issuer, body.refresh_token)
      // A string is a failure and an object is the new session.
      if (typeof session === 'string') throw refreshErrors[session]
      return context.json(session)
    }
    if (grant === 'password') {
      const user = await findByPassword(database, body.email, body.password)
      if (!user) throw authError(400, 'invalid_credentials', 'Invalid login credentials')
      return context.json(await createSession(issuer, user, user.provider))
    }
    if (grant === 'id_token') {
      const user = await findByIdToken(database, body.provider, body.id_token)
      if (!user) throw authError(400, 'bad_id_token', `Not an id token of ${String(body.provider)}`)
      // The session records the provider of this sign-in, which can differ from `user.provider`
      // when `findByIdToken` matched the user by email.
      return context.json(await createSession(issuer, user, String(body.provider)))
    }
    if (grant === 'pkce') {
      const user = await exchangeCode(database, body.auth_code, body.code_verifier)
      if (!user)
        throw authError(400, 'bad_code_verifier', 'code challenge does not match previously saved code verifier')
      return context.json(await createSession(issuer, user, user.sign_in_provider))
    }
    throw authError(400, 'unsupported_grant_type', `Unknown grant type "${grant}"`)
  })

  routes.get('/authorize', async (context) => {
    const url = new URL(context.req.url)
    // The same route serves both steps: without `as` it shows the page, and with `as`, which the
    // links of the page add, it redirects with a code.
    if (url.searchParams.has('as')) return context.redirect(await approveSignIn(database, url))
    return context.html(await providerPage(database, url))
  })

  routes.get('/user', async (context) => {
    const { userId, claims } = await requireUser(context)
    // The join makes a token useless here once its session is deleted, even if the token itself
    // has not expired yet.
    const text = 'select u.* from auth.users u join auth.sessions s on s.user_id = u.id where u.id = $1 and s.id = $2'
    const [user] = await database.rows<AuthUser>(text, [userId, claims.session_id])
    if (!user) throw authError(403, 'session_not_found', 'Session from session_id claim in JWT does not exist')
    return context.json(toUserJson(user))
  })

  routes.post('/logout', async (context) => {
    const { userId, claims } = await requireUser(context)
    // Without a scope, all sessions of the user end, not just the current one.
    await revokeSessions(database, userId, claims.session_id, context.req.query('scope') ?? 'global')
    return context.body(null, 204)
  })
  return routes
}
