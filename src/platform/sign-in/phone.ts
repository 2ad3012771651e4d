import { SocialLogin } from '@capgo/capacitor-social-login'

import { sha256 } from '#/core/hex'
import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'
import { platform } from '#/platform/runtime'

import { startBrowserSignIn } from './browser-sign-in'
import type { ProviderServices } from './provider'
import { QuorviAuthException, type SignInFailure } from './quorvi-auth-exception'

/** The plug-in only passes on the systems' messages. On an iPhone the text around the error number is localised. */
const failures: readonly (readonly [RegExp, SignInFailure])[] = [
  [/AuthorizationError\D*1001|cancell?ed/i, 'canceled'],
  // The user has closed the second sheet of Google, which asks for access to the name and the image.
  [/getAuthorizationResultFromIntent/, 'canceled'],
  [/AuthorizationError\D*100[24]/, 'invalid_token'],
  [/network/i, 'network_error'],
]

async function withErrorCode<Result>(result: Promise<Result>): Promise<Result> {
  try {
    return await result
  } catch (error) {
    const code = failures.find(([pattern]) => pattern.test(String(error)))?.[1]
    throw code ? new QuorviAuthException(code) : error
  }
}

/** Deletes the tokens, which the plug-in stores unencrypted and, on Android, logs at the next start. */
const deleteTokens = (provider: 'apple' | 'google') =>
  SocialLogin.logout({ provider }).catch((error: unknown) =>
    logger.warning(`Deleting the tokens of ${provider} failed`, error),
  )

async function signInWithApple(state: string) {
  // An iPhone needs no redirect. With a URL the plug-in would send the result there.
  await SocialLogin.initialize({ apple: { redirectUrl: '' } })
  const options = { scopes: ['email', 'name'], state }
  const { result } = await withErrorCode(SocialLogin.login({ provider: 'apple', options }))
  await deleteTokens('apple')
  return result
}

/** Needed once after each start of the app, even for a sign-out. */
function startGoogle(): Promise<void> {
  const server = Environment.googleServerClientId
  if (platform() === 'android') return SocialLogin.initialize({ google: { webClientId: server } })
  const iOSClientId = Environment.text('auth.google.ios_client_id')
  return SocialLogin.initialize({ google: { iOSClientId, iOSServerClientId: server } })
}

async function signInWithGoogle() {
  await startGoogle()
  // On an iPhone every Google token contains a nonce. Without `forcePrompt` it could be an older token with another one.
  const nonce = platform() === 'ios' ? crypto.randomUUID() : undefined
  const options = nonce ? { nonce: await sha256(nonce), forcePrompt: true } : {}
  const { result } = await withErrorCode(SocialLogin.login({ provider: 'google', options }))
  // An iPhone stores them in the keychain.
  if (platform() === 'android') await deleteTokens('google')
  return { idToken: 'idToken' in result ? result.idToken : null, nonce }
}

export const services: ProviderServices = {
  signIn(provider, state) {
    if (provider === 'apple') return signInWithApple(state)
    // The published plug-ins for Kakao only work if KakaoTalk is installed.
    return provider === 'google' ? signInWithGoogle() : startBrowserSignIn(provider)
  },
  async signOut(provider) {
    if (provider !== 'google') return
    await startGoogle()
    await SocialLogin.logout({ provider })
  },
}
