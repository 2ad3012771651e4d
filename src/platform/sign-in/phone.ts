import { SocialLogin } from '@capgo/capacitor-social-login'

import { sha256 } from '#/core/hex'
import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'
import { platform } from '#/platform/runtime'

import { askInBrowser } from './in-browser'
import type { ProviderServices } from './provider'
import { QuorviAuthException, type SignInFailure } from './quorvi-auth-exception'

/** The plug-in hands on the systems' messages without their codes. */
const failures: readonly (readonly [RegExp, SignInFailure])[] = [
  [/AuthorizationError error 1001|cancell?ed/i, 'canceled'],
  // The second sheet of Google, for the person's name and picture, was closed.
  [/getAuthorizationResultFromIntent/, 'canceled'],
  [/AuthorizationError error 100[24]/, 'invalid_token'],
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

async function signInWithApple(state: string) {
  // An iPhone asks by itself; with an address the plug-in would send what it was told there.
  await SocialLogin.initialize({ apple: { redirectUrl: '' } })
  const options = { scopes: ['email', 'name'], state }
  return (await withReason(SocialLogin.login({ provider: 'apple', options }))).result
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
  // On Android the plug-in keeps the tokens in the clear, and writes them to the phone's log when it starts again.
  if (platform() === 'android')
    await SocialLogin.logout({ provider: 'google' }).catch((error: unknown) =>
      logger.warning('The phone still keeps what Google has told', error),
    )
  return { idToken: 'idToken' in result ? result.idToken : null, nonce }
}

export const services: ProviderServices = {
  signIn(provider, state) {
    if (provider === 'apple') return signInWithApple(state)
    // The published plug-ins for Kakao know only people who have KakaoTalk.
    return provider === 'google' ? signInWithGoogle() : askInBrowser(provider)
  },
  async signOut(provider) {
    if (provider !== 'google') return
    await startGoogle()
    await SocialLogin.logout({ provider })
  },
}
