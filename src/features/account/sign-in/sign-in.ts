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

/** What happens next. `isInBrowser`: the sign-in goes on in the system browser. */
export type SignInResult = 'welcome' | 'hasToAgree' | 'hasWithdrawn' | 'isInBrowser'

const deviceBan = { code: 'DEVICE_BANNED', message: 'This device has been banned.' }

async function handleSignIn(userId: string, provider: SignInProvider): Promise<SignInResult> {
  // These run in the background.
  void registerDevice(userId)
  void trackCountry('login')
  rememberProvider(provider).catch((error: unknown) => logger.warning('Storing the provider failed', error))
  const profile = await refreshUserInfo()
  // The profile did not load. The user goes on and is asked to accept the terms as soon as it has.
  if (profile === undefined) {
    void checkAccountStatus()
    return 'welcome'
  }
  if (profile?.deletedAt) return 'hasWithdrawn'
  return profile?.userAgreement ? 'welcome' : 'hasToAgree'
}

let attempt = new AbortController()

/** A new attempt cancels the one before it. */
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
  return handleSignIn(await signInWithIdToken(provider, token, signal), provider)
}

/** The parameters of the OAuth redirect. */
export interface OAuthCallback {
  readonly code: string | null
  readonly error: string | null
}

/** Completes a sign-in that `signIn` has started in the system browser. */
export async function finishBrowserSignIn({ code, error }: OAuthCallback): Promise<SignInResult> {
  const verifier = await takeCodeVerifier()
  // The browser's page stays open and can redirect once more after the sign-in.
  const isRepeated = !verifier && currentUserId() !== null
  if (error === 'access_denied' || isRepeated) throw new QuorviAuthException('canceled')
  if (!code || !verifier) throw new QuorviAuthException('invalid_token')
  return handleSignIn(await signInWithCode(code, verifier), 'kakao')
}
