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

function publishAndStore(next: Session): void {
  publish(next)
  void storeSession(next)
}

/** Null until `initializeSupabase` has run. The object only changes when the session is refreshed. */
export const currentSession = (): Session | null => session

export const currentUserId = (): string | null => session?.user.id ?? null

/** Calls the listener at once and after each change. Returns an unsubscribe function. */
export function onSessionChange(listener: Listener): () => void {
  listeners.add(listener)
  listener(session)
  return () => {
    listeners.delete(listener)
  }
}

/** Notifies when a user signs in or out, or another one takes over. Ignores session refreshes. */
export function onUserChange(listener: (userId: string | null, before: string | null) => void): () => void {
  let current = currentUserId()
  return onSessionChange(() => {
    const before = current
    current = currentUserId()
    if (before !== current) listener(current, before)
  })
}

export const useUserId = (): string | null => useSyncExternalStore(onSessionChange, currentUserId)

/** Restores the stored session, unless a user has signed in or out since the read began. */
async function restoreSession(): Promise<void> {
  const before = session
  const stored = await readSession()
  if (session === before) publish(stored)
}

/** Never rejects. If the keychain hangs, the start goes on signed out, and the session follows later. */
export async function initializeSupabase(): Promise<void> {
  onSessionChangeInOtherTab(() => void restoreSession())
  try {
    await withTimeout(3_000, restoreSession(), 'Reading the stored session timed out')
  } catch (error) {
    logger.warning('Starting without a session', error)
  }
}

/** Signs in with a provider's ID token. Resolves to the user id. */
export async function signInWithIdToken(provider: string, token: IdToken, signal?: AbortSignal): Promise<string> {
  const next = await requestSession(provider, token, signal)
  signal?.throwIfAborted()
  publishAndStore(next)
  return next.user.id
}

/** Signs in with the code of an OAuth redirect. Resolves to the user id. */
export async function signInWithCode(code: string, verifier: string): Promise<string> {
  const next = await exchangeCode(code, verifier)
  publishAndStore(next)
  return next.user.id
}

/** Signs out at once, also offline. Revoking the session at the backend may fail. */
export async function signOut(): Promise<void> {
  const ended = session
  if (!ended) return
  publish(null)
  revokeSession(ended).catch((error: unknown) => logger.warning('Revoking the session failed', error))
  await deleteSession()
}

async function refresh(owner: Session): Promise<void> {
  try {
    const request = (signal: AbortSignal) => requestRefresh(owner.refresh_token, signal)
    const next = await withTimeout(8_000, request, 'Refreshing the session timed out')
    if (session === owner) publishAndStore(next)
  } catch (error) {
    logger.warning('Refreshing the session failed', error)
    if (session === owner && isAuthRejection(error)) await signOut()
  }
}

const refreshes = new WeakMap<Session, Promise<void>>()

/**
 * Refreshes a session; concurrent calls share one request. Rejects if that fails or another user has signed in. The user
 * is only signed out if the auth server itself rejects the session.
 */
export async function refreshSession(owner: Session): Promise<Session> {
  if (session === owner) {
    const pending = refreshes.get(owner) ?? refresh(owner).finally(() => refreshes.delete(owner))
    refreshes.set(owner, pending)
    await pending
  }
  if (session && session !== owner && session.user.id === owner.user.id) return session
  throw new BackendError('AuthSessionMissingException', { status: 0, body: 'The session could not be refreshed' })
}

const secondsLeft = ({ expires_at: end = 0 }: Session) => end - now().micros / 1_000_000

export const unexpiredSession = (): Session | null => (session && secondsLeft(session) >= 30 ? session : null)

/**
 * Returns the session for a request, or null if no user is signed in. Refreshes an expired one first, and one in the last
 * twelfth of its life in the background.
 */
export async function validSession(): Promise<Session | null> {
  if (!session) return null
  if (!unexpiredSession()) return refreshSession(session)
  if (secondsLeft(session) < session.expires_in / 12) refreshSession(session).catch(() => undefined)
  return session
}
