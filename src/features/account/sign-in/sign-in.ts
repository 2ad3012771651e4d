import { BackendError } from '#/backend'
import { currentUserId, signInWithCode, signInWithIdToken } from '#/backend/session'
import { logger } from '#/core/logger'
import { checkOnlineStatus } from '#/platform/connectivity'
import { QuorviAuthException, signInAt, takeCodeVerifier, type SignInProvider } from '#/platform/sign-in'

import { trackCountry } from '../country'
import { isDeviceBanned } from '../device/bans'
import { registerDevice } from '../device/devices'
import { checkAccountStatus } from '../startup'
import { refreshUserInfo } from '../user-info'
import { rememberProvider } from './last-provider'

/** Where a person stands right after signing in; in the phone's browser, they have not done so yet. */
export type SignInResult = 'welcome' | 'hasToAgree' | 'hasWithdrawn' | 'isInBrowser'

const deviceBan = { code: 'DEVICE_BANNED', message: 'This device has been banned.' }

async function receive(userId: string, provider: SignInProvider): Promise<SignInResult> {
  // The person does not have to wait for these.
  void registerDevice(userId)
  void trackCountry('login')
  rememberProvider(provider).catch((error: unknown) => logger.warning('The provider was not remembered', error))
  const profile = await refreshUserInfo()
  // On a slow network nobody knows yet what they have accepted. They go on, and are asked as soon as it is known.
  if (profile === undefined) {
    void checkAccountStatus()
    return 'welcome'
  }
  if (profile?.deletedAt) return 'hasWithdrawn'
  return profile?.userAgreement ? 'welcome' : 'hasToAgree'
}

let attempt = new AbortController()

/** A new attempt ends the one before it, however far that has come. */
export async function signIn(provider: SignInProvider): Promise<SignInResult> {
  attempt.abort(new QuorviAuthException('canceled'))
  attempt = new AbortController()
  const { signal } = attempt
  const isBanned = isDeviceBanned()
  if (!(await checkOnlineStatus())) throw new QuorviAuthException('network_error')
  if (await isBanned) throw new BackendError('AuthApiException', { status: 403, body: deviceBan })
  const token = await signInAt(provider)
  signal.throwIfAborted()
  if (!token) return 'isInBrowser'
  return receive(await signInWithIdToken(provider, token, signal), provider)
}

/** What a link brings back from the phone's browser: a code, or why there is none. */
export interface OAuthCallback {
  readonly code: string | null
  readonly error: string | null
}

/** Goes on where `signIn` has led to the phone's browser. */
export async function finishBrowserSignIn({ code, error }: OAuthCallback): Promise<SignInResult> {
  const verifier = await takeCodeVerifier()
  // The browser's page stays open, and may bring its answer once more to whoever is signed in by now.
  const isRepeated = !verifier && currentUserId() !== null
  if (error === 'access_denied' || isRepeated) throw new QuorviAuthException('canceled')
  if (!code || !verifier) throw new QuorviAuthException('invalid_token')
  return receive(await signInWithCode(code, verifier), 'kakao')
}
