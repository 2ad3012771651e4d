import { sign, verify } from 'hono/jwt'
import { JwtTokenExpired } from 'hono/utils/jwt/types'

import type { Database } from './database'
import { Failure } from './failure'

/** Who sends a request, as the token says it. */
export interface Caller {
  readonly role: string
  readonly userId: string | null
  readonly claims: Readonly<Record<string, unknown>>
}

// One for all worlds and starts, so that a person stays signed in when the backend is started again.
const secret = 'a secret that this machine need not keep'

export const signToken = (claims: Record<string, unknown>): Promise<string> => sign(claims, secret, 'HS256')

const nobody: Caller = { role: 'anon', userId: null, claims: { role: 'anon' } }
const roles = new Set(['anon', 'authenticated', 'service_role'])

/** Without a token, or with the application's own key for one, the caller is nobody in particular. */
export async function callerOf(headers: Headers): Promise<Caller> {
  const token = headers.get('authorization')?.replace(/^Bearer\s+/i, '')
  if (!token || token === headers.get('apikey')) return nobody
  try {
    const claims = await verify(token, secret, 'HS256')
    const role = String(claims.role)
    if (!roles.has(role)) throw new Error(`it has the unknown role "${role}"`)
    return { role, userId: typeof claims.sub === 'string' ? claims.sub : null, claims }
  } catch (error) {
    const expired = error instanceof JwtTokenExpired
    // The library's messages quote the token, which is a secret.
    const reason = (error as Error).message.replaceAll(token, '…')
    const message = expired ? 'JWT expired' : `The access token is broken: ${reason}`
    throw new Failure(401, { code: expired ? 'PGRST303' : 'PGRST301', message, details: null, hint: null })
  }
}

/** Runs all of the work in one transaction under the caller's own role, with row rights on and no time to waste. */
export const asCaller = <T>(database: Database, caller: Caller, work: (database: Database) => Promise<T>): Promise<T> =>
  database.transaction(async (own) => {
    const settings = [caller.role, JSON.stringify(caller.claims)]
    await own.rows(
      `select set_config('role', $1, true), set_config('request.jwt.claims', $2, true),
        set_config('statement_timeout', '8s', true)`,
      settings,
    )
    return work(own)
  })
