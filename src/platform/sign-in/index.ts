import { logger } from '#/core/logger'
import { checkOnlineStatus } from '#/platform/connectivity'
import { isNative } from '#/platform/runtime'

import type { IdToken, ProviderServices, SignInProvider } from './provider'
import { QuorviAuthException } from './quorvi-auth-exception'

export { takeCodeVerifier } from './browser-sign-in'
export { QuorviAuthException, type IdToken, type SignInProvider }

const services = async (): Promise<ProviderServices> =>
  (isNative() ? await import('./phone') : await import('./browser')).services

const stateAlphabet = '0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._'

/** The OAuth "state": if it differs in the response, that belongs to another request. */
const stateValue = (): string =>
  Array.from(crypto.getRandomValues(new Uint8Array(32)), (byte) => stateAlphabet[byte % 64]).join('')

/** Resolves to the provider's ID token, or to null if a deep link will return the result. */
export async function signInAt(provider: SignInProvider, at = services()): Promise<IdToken | null> {
  try {
    const state = stateValue()
    const { signIn } = await at
    const result = await signIn(provider, state)
    if (!result) return null
    const { idToken, nonce, state: returnedState = state } = result
    if (returnedState !== state) throw new QuorviAuthException('invalid_token')
    if (idToken) return { idToken, nonce }
    throw new QuorviAuthException(provider === 'apple' ? 'unknown' : 'invalid_token')
  } catch (error) {
    logger.error(`Signing in at ${provider} failed`, error)
    if (error instanceof QuorviAuthException) throw error
    // Few providers report a network error as such.
    throw new QuorviAuthException((await checkOnlineStatus()) ? 'unknown' : 'network_error')
  }
}

/** Ends the provider's own session, so that it asks for the account next time. */
export async function signOutAt(provider: SignInProvider): Promise<void> {
  const { signOut } = await services()
  await signOut(provider)
}
