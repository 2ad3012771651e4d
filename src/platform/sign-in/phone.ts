import { SocialLogin } from '@capgo/capacitor-social-login'

import { sha256 } from '#/core/hex'
import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'
import { platform } from '#/platform/runtime'

import { startBrowserSignIn } from './browser-sign-in'
import type { ProviderServices } from './provider'
import { QuorviAuthException, type SignInFailure } from './quorvi-auth-exception'

/** The plug-in hands on the systems' messages without their codes. An iPhone writes around the number in its own language. */
const failures: readonly (readonly [RegExp, SignInFailure])[] = [
  [/AuthorizationError\D*1001|cancell?ed/i, 'canceled'],
  // The second sheet of Google, for the person's name and picture, was closed.
  [/getAuthorizationResultFromIntent/, 'canceled'],
  [/AuthorizationError\D*100[24]/, 'invalid_token'],
  [/network/i, 'network_error'],
]

async function withReason<Answer>(answer: Promise<Answer>): Promise<Answer> {
  try {
    return await answer
  } catch (error) {
    const reason = failures.find(([pattern]) => pattern.test(String(error)))?.[1]
    throw reason ? new QuorviAuthException(reason) : error
  }
}

/** Otherwise the plug-in keeps the tokens in the clear, and an Android phone writes them to its log at the next start. */
const forget = (provider: 'apple' | 'google') =>
  SocialLogin.logout({ provider }).catch((error: unknown) =>
    logger.warning(`The phone still keeps what ${provider} has told`, error),
  )

async function signInWithApple(state: string) {
  // An iPhone asks by itself; with an address the plug-in would send what it was told there.
  await SocialLogin.initialize({ apple: { redirectUrl: '' } })
  const options = { scopes: ['email', 'name'], state }
  const { result } = await withReason(SocialLogin.login({ provider: 'apple', options }))
  await forget('apple')
  return result
}

/** The plug-in forgets this with every start, and can then not even sign out. */
function startGoogle(): Promise<void> {
  const server = Environment.googleServerClientId
  if (platform() === 'android') return SocialLogin.initialize({ google: { webClientId: server } })
  const iOSClientId = Environment.text('auth.google.ios_client_id')
  return SocialLogin.initialize({ google: { iOSClientId, iOSServerClientId: server } })
}

async function signInWithGoogle() {
  await startGoogle()
  // On an iPhone Google marks every token, and would hand out an older one with an older mark.
  const nonce = platform() === 'ios' ? crypto.randomUUID() : undefined
  const options = nonce ? { nonce: await sha256(nonce), forcePrompt: true } : {}
  const { result } = await withReason(SocialLogin.login({ provider: 'google', options }))
  // An iPhone has them in its key store.
  if (platform() === 'android') await forget('google')
  return { idToken: 'idToken' in result ? result.idToken : null, nonce }
}

export const services: ProviderServices = {
  signIn(provider, state) {
    if (provider === 'apple') return signInWithApple(state)
    // The published plug-ins for Kakao know only people who have KakaoTalk.
    return provider === 'google' ? signInWithGoogle() : startBrowserSignIn(provider)
  },
  async signOut(provider) {
    if (provider !== 'google') return
    await startGoogle()
    await SocialLogin.logout({ provider })
  },
}
