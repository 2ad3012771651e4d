import { Hono, type Context } from 'hono'

import { baseUrl } from '../address'
import { objectOf } from '../body'
import { callerOf, type Caller } from '../caller'
import type { Database } from '../database'
import { Failure } from '../failure'
import { agree, findByCode, providerPage } from './in-browser'
import { beginSession, endSessions, refreshSession } from './sessions'
import { findByIdToken, findByPassword, userOf, type Person } from './users'

const refuse = (status: number, error: string, message: string) =>
  new Failure(status, { code: status, error_code: error, msg: message, message })

const refusals = {
  unknown: refuse(400, 'refresh_token_not_found', 'Invalid Refresh Token: Refresh Token Not Found'),
  used: refuse(400, 'refresh_token_already_used', 'Invalid Refresh Token: Already Used'),
}

async function signedIn(context: Context): Promise<Caller & { userId: string }> {
  const caller = await callerOf(context.req.raw.headers).catch((error: Error) => {
    throw refuse(403, 'bad_jwt', error.message)
  })
  if (caller.userId === null) throw refuse(401, 'no_authorization', 'This endpoint requires a Bearer token')
  return { ...caller, userId: caller.userId }
}

/** Sessions by password (for tests), by the id token of a provider, through the browser and by refresh token. */
export function signInRoutes(world: { database: Database; tokenLife: () => number }): Hono {
  const { database } = world
  const routes = new Hono()

  routes.post('/token', async (context) => {
    const body = await objectOf(context.req.raw).catch(() => {
      throw refuse(400, 'bad_json', 'The body must be a JSON object')
    })
    const grant = context.req.query('grant_type')
    const owner = { ...world, address: baseUrl(context.req.raw) }
    if (grant === 'refresh_token') {
      const session = await refreshSession(owner, body.refresh_token)
      if (typeof session === 'string') throw refusals[session]
      return context.json(session)
    }
    if (grant === 'password') {
      const person = await findByPassword(database, body.email, body.password)
      if (!person) throw refuse(400, 'invalid_credentials', 'Invalid login credentials')
      return context.json(await beginSession(owner, person, person.provider))
    }
    if (grant === 'id_token') {
      const person = await findByIdToken(database, body.provider, body.id_token)
      if (!person) throw refuse(400, 'bad_id_token', `Not an id token of ${String(body.provider)}`)
      return context.json(await beginSession(owner, person, String(body.provider)))
    }
    if (grant === 'pkce') {
      const person = await findByCode(database, body.auth_code, body.code_verifier)
      if (!person)
        throw refuse(400, 'bad_code_verifier', 'code challenge does not match previously saved code verifier')
      return context.json(await beginSession(owner, person, person.asked_at))
    }
    throw refuse(400, 'unsupported_grant_type', `Unknown grant type "${grant}"`)
  })

  routes.get('/authorize', async (context) => {
    const address = new URL(context.req.url)
    if (address.searchParams.has('as')) return context.redirect(await agree(database, address))
    return context.html(await providerPage(database, address))
  })

  routes.get('/user', async (context) => {
    const { userId, claims } = await signedIn(context)
    const text = 'select u.* from auth.users u join auth.sessions s on s.user_id = u.id where u.id = $1 and s.id = $2'
    const [person] = await database.rows<Person>(text, [userId, claims.session_id])
    if (!person) throw refuse(403, 'session_not_found', 'Session from session_id claim in JWT does not exist')
    return context.json(userOf(person))
  })

  routes.post('/logout', async (context) => {
    const { userId, claims } = await signedIn(context)
    await endSessions(database, userId, claims.session_id, context.req.query('scope') ?? 'global')
    return context.body(null, 204)
  })
  return routes
}
