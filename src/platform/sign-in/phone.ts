import { SocialLogin } from '@capgo/capacitor-social-login'

import { Environment } from '#/platform/environment'

import type { ProviderServices } from './provider'
import { QuorviAuthException } from './quorvi-auth-exception'

/** The plug-in hands on the systems' messages without their codes. */
const codes: readonly (readonly [RegExp, string])[] = [
  [/AuthorizationError error 1001|cancell?ed/i, 'canceled'],
  [/AuthorizationError error 1002/, 'invalidResponse'],
  [/AuthorizationError error 1004/, 'failed'],
  [/network/i, 'network_error'],
]

async function withCode<Answer>(answer: Promise<Answer>): Promise<Answer> {
  try {
    return await answer
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error)
    const code = codes.find(([pattern]) => pattern.test(message))?.[1]
    throw Object.assign(new Error(message, { cause: error }), { code })
  }
}

async function signInWithApple(state: string) {
  await SocialLogin.initialize({
    apple: { clientId: Environment.appleClientId, redirectUrl: Environment.appleRedirectUri },
  })
  const options = { scopes: ['email', 'name'], state }
  return (await withCode(SocialLogin.login({ provider: 'apple', options }))).result
}

/** The plug-in forgets this with every start, and can then not even sign out. */
const startGoogle = () => SocialLogin.initialize({ google: { webClientId: Environment.googleServerClientId } })

async function signInWithGoogle() {
  await startGoogle()
  const { result } = await withCode(SocialLogin.login({ provider: 'google', options: {} }))
  return { idToken: 'idToken' in result ? result.idToken : null }
}

export const services: ProviderServices = {
  signIn(provider, state) {
    if (provider === 'apple') return signInWithApple(state)
    if (provider === 'google') return signInWithGoogle()
    // No kept plug-in for Kakao fits this generation of Capacitor.
    throw new QuorviAuthException('unsupported_provider', 'Kakao')
  },
  async signOut(provider) {
    if (provider !== 'google') return
    await startGoogle()
    await SocialLogin.logout({ provider })
  },
}
