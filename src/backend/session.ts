import {
  GoTrueClient,
  isAuthApiError,
  isAuthRetryableFetchError,
  type AuthError,
  type Session,
} from '@supabase/auth-js'
import { useSyncExternalStore } from 'react'

import { now } from '#/core/date-time'
import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { withTimeLimit } from '#/core/time-limit'
import { Environment } from '#/platform/environment'
import { errorReporter } from '#/platform/error-reporter'
import { QuorviAuthException } from '#/platform/sign-in/quorvi-auth-exception'

import { BackendError, decoded } from './backend-error'
import { patientFetch } from './patient-fetch'
import { deleteSession, readSession, sessionStorage, storageKey } from './session-storage'

export type { Session } from '@supabase/auth-js'

type Listener = (session: Session | null) => void

const refreshLimit = 8_000
const listeners = new Set<Listener>()

let session: Session | null = null
let client: GoTrueClient | undefined
/** Who signed out last: whatever still arrives for them comes too late. */
let departed: string | undefined
/** Ends with the session, and with it every attempt to renew it. */
let life = new AbortController()

function publish(next: Session | null): void {
  if (next?.access_token === session?.access_token) return
  session = next
  for (const listener of [...listeners]) listener(next)
}

/** Another object only when the access token is another. Nobody is signed in before `initializeSupabase` has run. */
export const currentSession = (): Session | null => session

export const currentUserId = (): string | null => session?.user.id ?? null

/** Tells the present state at once, then each change. Answers how to stop that. */
export function onSessionChange(listener: Listener): () => void {
  listeners.add(listener)
  listener(session)
  return () => {
    listeners.delete(listener)
  }
}

export const useUserId = (): string | null => useSyncExternalStore(onSessionChange, currentUserId)

/** Takes up the session that the phone has kept, and from then on keeps it fresh. */
export async function startSession(): Promise<void> {
  if (client) return
  const stored = await readSession()
  // Two starts may have waited for it.
  if (client) return
  const [url, key] = [Environment.supabaseUrl, Environment.supabaseAnonKey]
  publish(stored)
  errorReporter.onAccountDeleted(() => {
    signOut().catch((error: unknown) => logger.error('Somebody without an account is still signed in', error))
  })
  client = new GoTrueClient({
    url: `${url}/auth/v1`,
    headers: { apikey: key },
    storage: sessionStorage((userId) => userId !== departed),
    storageKey,
    flowType: 'pkce',
    fetch: patientFetch(() => life.signal),
  })
  client.onAuthStateChange((event, next) => {
    // Without a network the client also says "no session" of one that it could not renew yet.
    if (event === 'SIGNED_OUT') publish(null)
    else if (next && next.user.id !== departed) publish(next)
  })
}

function signInClient(): GoTrueClient {
  if (!client) throw new Error('The session has not been started')
  return client
}

/** What `authorization` says of the caller. A person whose session cannot be renewed never passes for nobody. */
export async function accessToken(): Promise<string> {
  const owner = session
  if (!owner) return Environment.supabaseAnonKey
  if ((owner.expires_at ?? 0) > now().micros / 1_000_000 + 30) return owner.access_token
  const renewal = signInClient().getSession()
  const { data } = await withTimeLimit(refreshLimit, renewal, 'The session could not be renewed in time')
  if (data.session?.user.id === owner.user.id) return data.session.access_token
  throw new Error('The session has ended')
}

function signInFailure(error: AuthError): Error {
  if (isAuthRetryableFetchError(error)) return new QuorviAuthException('network_error')
  if (error.name === 'AuthInvalidTokenResponseError') return new QuorviAuthException('invalid_token')
  // An answer in no form that the client knows comes as the text of its JSON.
  const answer = decoded(error.message)
  const body = isJsonObject(answer) ? answer : { code: error.code, message: error.message }
  return new BackendError('AuthApiException', { status: error.status ?? 0, body, cause: error })
}

/** Turns a provider's id token into a session; answers who it is. */
export async function signInWithIdToken(provider: string, idToken: string): Promise<string> {
  departed = undefined
  const { data, error } = await signInClient().signInWithIdToken({ provider, token: idToken })
  if (error) throw signInFailure(error)
  return data.user.id
}

/** The sign-in clients of a browser's tabs hear each other here, but not of a sign-out that passes them by. */
function tellOtherTabs(): void {
  if (!('BroadcastChannel' in globalThis)) return
  const channel = new BroadcastChannel(storageKey)
  channel.postMessage({ event: 'SIGNED_OUT', session: null })
  channel.close()
}

/** Signs out on this phone at once, with or without a network; the backend is told as far as it can be reached. */
export async function signOut(): Promise<void> {
  const left = session
  if (!left) return
  departed = left.user.id
  life.abort()
  life = new AbortController()
  publish(null)
  tellOtherTabs()
  signInClient()
    .admin.signOut(left.access_token, 'local')
    .then(({ error }) => error && logger.warning('The backend does not know yet that the person has left', error))
    .catch((error: unknown) => logger.warning('The backend was not told that the person has left', error))
  await deleteSession()
}

/** Renews the session whether it has expired or not. Answers whether a new one is in place; a refusal signs out. */
export async function refreshSession(): Promise<boolean> {
  try {
    const renewal = signInClient().refreshSession()
    const { data, error } = await withTimeLimit(refreshLimit, renewal, 'The session could not be renewed in time')
    if (error) logger.warning('The session was not renewed', error)
    if (isAuthApiError(error)) await signOut()
    return data.session !== null
  } catch (error) {
    logger.error('The session could not be renewed', error)
    return false
  }
}
