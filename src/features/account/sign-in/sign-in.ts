import { BackendError } from '#/backend'
import { signInWithIdToken } from '#/backend/session'
import { logger } from '#/core/logger'
import { checkOnlineStatus } from '#/platform/connectivity'
import { QuorviAuthException, signInAt, type SignInProvider } from '#/platform/sign-in'

import { trackCountry } from '../country'
import { isDeviceBanned } from '../device/bans'
import { registerDevice } from '../device/devices'
import { rememberProvider } from './last-provider'
import { refreshUserInfo } from '../user-info'

/** Where a person stands right after signing in. */
export type SignedIn = 'welcome' | 'hasToAgree' | 'hasWithdrawn'

const deviceBan = { code: 'DEVICE_BANNED', message: 'This device has been banned.' }

let attempt = new AbortController()

/** A new attempt ends the one before it, however far that has come. */
export async function signIn(provider: SignInProvider): Promise<SignedIn> {
  attempt.abort(new QuorviAuthException('canceled'))
  attempt = new AbortController()
  const { signal } = attempt
  const isBanned = isDeviceBanned()
  if (!(await checkOnlineStatus())) throw new QuorviAuthException('network_error')
  if (await isBanned) throw new BackendError('AuthApiException', { status: 403, body: deviceBan })
  const token = await signInAt(provider)
  signal.throwIfAborted()
  const userId = await signInWithIdToken(provider, token, signal)
  // The person does not have to wait for these.
  void registerDevice(userId)
  void trackCountry('login')
  rememberProvider(provider).catch((error: unknown) => logger.warning('The provider was not remembered', error))
  const profile = await refreshUserInfo()
  // On a slow network nobody knows yet what they have accepted. The next start asks again.
  if (profile === undefined) return 'welcome'
  if (profile?.deletedAt) return 'hasWithdrawn'
  return profile?.userAgreement ? 'welcome' : 'hasToAgree'
}
