import type { Session } from '@supabase/auth-js'
import { useSyncExternalStore } from 'react'

import { now } from '#/core/date-time'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import type { IdToken } from '#/platform/sign-in'

import { requestSession, revokeSession, isAuthRejection, exchangeCode, requestRefresh } from './auth-api'
import { BackendError } from './backend-error'
import { deleteSession, onSessionChangeInOtherTab, readSession, storeSession } from './session-storage'

export type { Session } from '@supabase/auth-js'

type Listener = (session: Session | null) => void

const listeners = new Set<Listener>()

let session: Session | null = null

function publish(next: Session | null): void {
  session = next
  for (const listener of [...listeners]) listener(next)
}

function keep(next: Session): void {
  publish(next)
  void storeSession(next)
}

/** Another object only when it was renewed. Nobody is signed in before `initializeSupabase` has run. */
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

/** Tells when somebody else is here than before, or nobody any more. A session that is only renewed says nothing. */
export function onUserChange(listener: (userId: string | null, before: string | null) => void): () => void {
  let present = currentUserId()
  return onSessionChange(() => {
    const before = present
    present = currentUserId()
    if (before !== present) listener(present, before)
  })
}

export const useUserId = (): string | null => useSyncExternalStore(onSessionChange, currentUserId)

/** Whoever the phone has kept is signed in, unless somebody has signed in or out here in the meantime. */
async function followStored(): Promise<void> {
  const before = session
  const stored = await readSession()
  if (session === before) publish(stored)
}

/** Takes up the session that the phone has kept. A key store that hangs does not hold up the start. */
export async function initializeSupabase(): Promise<void> {
  onSessionChangeInOtherTab(() => void followStored())
  try {
    await withTimeout(3_000, followStored(), 'The phone does not hand out its session yet')
  } catch (error) {
    logger.warning('The start goes on without a session', error)
  }
}

/** Turns a provider's id token into a session, unless `signal` ends that; answers who it is. */
export async function signInWithIdToken(provider: string, token: IdToken, signal?: AbortSignal): Promise<string> {
  const next = await requestSession(provider, token, signal)
  signal?.throwIfAborted()
  keep(next)
  return next.user.id
}

/** The same with the code that a link has brought from the phone's browser. */
export async function signInWithCode(code: string, verifier: string): Promise<string> {
  const next = await exchangeCode(code, verifier)
  keep(next)
  return next.user.id
}

/** Signs out on this phone at once, with or without a network; the backend is told as far as it can be reached. */
export async function signOut(): Promise<void> {
  const left = session
  if (!left) return
  publish(null)
  revokeSession(left).catch((error: unknown) => logger.warning('The backend does not know that the person left', error))
  await deleteSession()
}

async function renew(owner: Session): Promise<void> {
  try {
    const ask = (signal: AbortSignal) => requestRefresh(owner.refresh_token, signal)
    const next = await withTimeout(8_000, ask, 'The session could not be renewed in time')
    if (session === owner) keep(next)
  } catch (error) {
    logger.warning('The session was not renewed', error)
    if (session === owner && isAuthRejection(error)) await signOut()
  }
}

const renewals = new WeakMap<Session, Promise<void>>()

/** The session that follows `owner`, renewed once for all who ask; never that of another person. */
export async function refreshSession(owner: Session): Promise<Session> {
  if (session === owner) {
    const renewal = renewals.get(owner) ?? renew(owner).finally(() => renewals.delete(owner))
    renewals.set(owner, renewal)
    await renewal
  }
  if (session && session !== owner && session.user.id === owner.user.id) return session
  throw new BackendError('AuthSessionMissingException', { status: 0, body: 'The session could not be renewed' })
}

const secondsLeft = ({ expires_at: end = 0 }: Session) => end - now().micros / 1_000_000

/** The session, if it can be used as it is. */
export const unexpiredSession = (): Session | null => (session && secondsLeft(session) >= 30 ? session : null)

/** In whose name a call goes out, `null` for nobody's. The last twelfth of its life a session is renewed unnoticed. */
export async function validSession(): Promise<Session | null> {
  if (!session) return null
  if (!unexpiredSession()) return refreshSession(session)
  if (secondsLeft(session) < session.expires_in / 12) refreshSession(session).catch(() => undefined)
  return session
}
