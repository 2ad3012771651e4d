import { expect, test } from 'vitest'

import { signInAt, type SignInProvider } from '.'
import type { ProviderAnswer } from './provider'

const failure = (code: string, message = '') => Object.assign(new Error(message), { code })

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
  expect(await signIn('google', { idToken: 'token' })).toBe('token')
})

test.each<[SignInProvider, ProviderAnswer | Error, code: string]>([
  ['apple', { idToken: 'token', state: 'of another request' }, 'invalid_token'],
  ['apple', { idToken: null }, 'unknown'],
  ['google', { idToken: null }, 'invalid_token'],
  ['apple', failure('canceled'), 'canceled'],
  ['apple', failure('invalidResponse'), 'invalid_token'],
  ['google', failure('network_error'), 'network_error'],
  ['google', failure('CANCELED'), 'unknown'],
  ['kakao', failure('USER_CANCELLED'), 'canceled'],
  ['kakao', failure('Error', 'no network'), 'network_error'],
  ['kakao', failure('NotSupportError'), 'unsupported_provider'],
  ['kakao', new TypeError('no network'), 'unknown'],
])('%s answering %o fails with "%s"', (provider, answer, code) =>
  expect(signIn(provider, answer)).rejects.toMatchObject({ code }),
)
