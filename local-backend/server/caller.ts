import { sign, verify } from 'hono/jwt'
import { JwtTokenExpired } from 'hono/utils/jwt/types'

import type { Database } from './database'
import { HttpError } from './http-error'

/** The role and user of a request, from its access token. */
export interface Caller {
  readonly role: string
  readonly userId: string | null
  readonly claims: Readonly<Record<string, unknown>>
}

// Constant, so that sessions survive a restart of the backend.
const secret = 'only for the local backend, so it may be public'

export const signToken = (claims: Record<string, unknown>): Promise<string> => sign(claims, secret, 'HS256')

const anonymous: Caller = { role: 'anon', userId: null, claims: { role: 'anon' } }
const roles = new Set(['anon', 'authenticated', 'service_role'])

/** Returns the caller of a request. Without a token, or with the API key instead of one, the role is `anon`. */
export async function callerOf(headers: Headers): Promise<Caller> {
  const token = headers.get('authorization')?.replace(/^Bearer\s+/i, '')
  if (!token || token === headers.get('apikey')) return anonymous
  try {
    const claims = await verify(token, secret, 'HS256')
    const role = String(claims.role)
    if (!roles.has(role)) throw new Error(`it has the unknown role "${role}"`)
    return { role, userId: typeof claims.sub === 'string' ? claims.sub : null, claims }
  } catch (error) {
    const isExpired = error instanceof JwtTokenExpired
    // The library's messages contain the token, which is a secret.
    const reason = (error as Error).message.replaceAll(token, '…')
    const message = isExpired ? 'JWT expired' : `The access token is invalid: ${reason}`
    throw new HttpError(401, { code: isExpired ? 'PGRST303' : 'PGRST301', message, details: null, hint: null })
  }
}

/** Runs the work in one transaction as the caller: row level security applies, and statements time out. */
export const asCaller = <T>(database: Database, caller: Caller, work: (database: Database) => Promise<T>): Promise<T> =>
  database.transaction(async (transaction) => {
    const settings = [caller.role, JSON.stringify(caller.claims)]
    await transaction.rows(
      `select set_config('role', $1, true), set_config('request.jwt.claims', $2, true),
        set_config('statement_timeout', '8s', true)`,
      settings,
    )
    return work(transaction)
  })
