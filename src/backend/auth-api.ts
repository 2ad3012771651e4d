import type { Session } from '@supabase/auth-js'

import { now } from '#/core/date-time'
import { isJsonObject } from '#/core/json'
import { Environment } from '#/platform/environment'
import type { IdToken } from '#/platform/sign-in'

import { BackendError, parseJsonOrText } from './backend-error'
import { fetchWithToken } from './retrying-fetch'

interface Question {
  readonly body?: object
  readonly accessToken?: string
  readonly signal?: AbortSignal
}

async function ask(path: string, { body = {}, accessToken, signal }: Question): Promise<unknown> {
  const headers = { 'content-type': 'application/json' }
  const request = { method: 'POST', headers, body: JSON.stringify(body), signal }
  const answer = await fetchWithToken(accessToken, `${Environment.supabaseUrl}/auth/v1/${path}`, request)
  const said = parseJsonOrText(await answer.text())
  if (answer.ok) return said
  throw new BackendError('AuthApiException', { status: answer.status, body: said })
}

export const isSession = (value: unknown): value is Session =>
  isJsonObject(value) &&
  Boolean(value.access_token && value.refresh_token) &&
  isJsonObject(value.user) &&
  Boolean(value.user.id)

/** Its end is counted from now on this phone's clock, which may show another time than the server's. */
function arrived(session: unknown): Session {
  if (!isSession(session)) throw new BackendError('NetworkError', { status: 0, body: 'The answer is no session' })
  return { ...session, expires_at: now().micros / 1_000_000 + session.expires_in }
}

export async function requestSession(
  provider: string,
  { idToken, nonce }: IdToken,
  signal?: AbortSignal,
): Promise<Session> {
  const body = { provider, id_token: idToken, nonce }
  return arrived(await ask('token?grant_type=id_token', { body, signal }))
}

/** The code has come back from the phone's browser; the verifier proves that it was asked for here. */
export const exchangeCode = async (code: string, verifier: string): Promise<Session> =>
  arrived(await ask('token?grant_type=pkce', { body: { auth_code: code, code_verifier: verifier } }))

export const requestRefresh = async (refreshToken: string, signal: AbortSignal): Promise<Session> =>
  arrived(await ask('token?grant_type=refresh_token', { body: { refresh_token: refreshToken }, signal }))

/** On this phone alone: elsewhere the person stays signed in. */
export const revokeSession = ({ access_token: accessToken }: Session): Promise<unknown> =>
  ask('logout?scope=local', { accessToken })

const undecided = [408, 409, 429]

/** Whether the sign-in server itself has refused. Whoever else may have answered knows nothing of the session. */
export const isAuthRejection = (error: unknown): boolean =>
  error instanceof BackendError &&
  error.kind === 'AuthApiException' &&
  error.status >= 400 &&
  error.status < 500 &&
  !undecided.includes(error.status) &&
  error.code !== null
