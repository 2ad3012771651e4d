import { expect, test } from 'vitest'

import { QuorviAuthException, signInAt, type SignInProvider } from '.'
import type { ProviderAnswer } from './provider'

const signIn = (provider: SignInProvider, answer: ProviderAnswer | Error) =>
  signInAt(
    provider,
    Promise.resolve({
      signIn: async () => {
        if (answer instanceof Error) throw answer
        return answer
      },
      signOut: async () => undefined,
    }),
  )

test('an id token is taken where the provider does not say to which request it belongs', async () => {
  expect(await signIn('google', { idToken: 'token' })).toEqual({ idToken: 'token' })
})

test.each<[SignInProvider, ProviderAnswer | Error, code: string]>([
  ['apple', { idToken: 'token', state: 'of another request' }, 'invalid_token'],
  ['apple', { idToken: null }, 'unknown'],
  ['google', { idToken: null }, 'invalid_token'],
  ['google', new QuorviAuthException('canceled'), 'canceled'],
  ['google', new TypeError('a fault of the plug-in'), 'unknown'],
])('%s answering %o fails with "%s"', (provider, answer, code) =>
  expect(signIn(provider, answer)).rejects.toMatchObject({ code }),
)
