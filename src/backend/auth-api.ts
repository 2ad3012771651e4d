import type { Session } from '@supabase/auth-js'

import { now } from '#/core/date-time'
import { isJsonObject } from '#/core/json'
import { Environment } from '#/platform/environment'
import type { IdToken } from '#/platform/sign-in'

import { BackendError, parseJsonOrText } from './backend-error'
import { fetchWithToken } from './retrying-fetch'

interface RequestOptions {
  readonly body?: object
  readonly accessToken?: string
  readonly signal?: AbortSignal
}

async function post(path: string, { body = {}, accessToken, signal }: RequestOptions): Promise<unknown> {
  const headers = { 'content-type': 'application/json' }
  const request = { method: 'POST', headers, body: JSON.stringify(body), signal }
  const response = await fetchWithToken(accessToken, `${Environment.supabaseUrl}/auth/v1/${path}`, request)
  const responseBody = parseJsonOrText(await response.text())
  if (response.ok) return responseBody
  throw new BackendError('AuthApiException', { status: response.status, body: responseBody })
}

export const isSession = (value: unknown): value is Session =>
  isJsonObject(value) &&
  Boolean(value.access_token && value.refresh_token) &&
  isJsonObject(value.user) &&
  Boolean(value.user.id)

/** Sets the expiry by this phone's clock, which may differ from the server's. */
function toSession(session: unknown): Session {
  if (!isSession(session)) throw new BackendError('NetworkError', { status: 0, body: 'The response is not a session' })
  return { ...session, expires_at: now().micros / 1_000_000 + session.expires_in }
}

export async function requestSession(
  provider: string,
  { idToken, nonce }: IdToken,
  signal?: AbortSignal,
): Promise<Session> {
  const body = { provider, id_token: idToken, nonce }
  return toSession(await post('token?grant_type=id_token', { body, signal }))
}

/** The last step of OAuth with PKCE: the verifier proves that this app requested the code. */
export const exchangeCode = async (code: string, verifier: string): Promise<Session> =>
  toSession(await post('token?grant_type=pkce', { body: { auth_code: code, code_verifier: verifier } }))

export const requestRefresh = async (refreshToken: string, signal: AbortSignal): Promise<Session> =>
  toSession(await post('token?grant_type=refresh_token', { body: { refresh_token: refreshToken }, signal }))

/** Ends the session of this device only. */
export const revokeSession = ({ access_token: accessToken }: Session): Promise<unknown> =>
  post('logout?scope=local', { accessToken })

/** Client errors that say nothing about the session. */
const inconclusive = [408, 409, 429]

/** Whether the auth server itself has rejected the session. A proxy's response has no error code. */
export const isAuthRejection = (error: unknown): boolean =>
  error instanceof BackendError &&
  error.kind === 'AuthApiException' &&
  error.status >= 400 &&
  error.status < 500 &&
  !inconclusive.includes(error.status) &&
  error.code !== null
