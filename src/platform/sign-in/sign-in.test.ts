import { expect, test, vi } from 'vitest'

import { QuorviAuthException, signInAt, type SignInProvider } from '.'
import type { ProviderResult } from './provider'

const phone = vi.hoisted(() => ({ isOnline: true }))
vi.mock('#/platform/connectivity', () => ({ checkOnlineStatus: async () => phone.isOnline }))

const signIn = (provider: SignInProvider, answer: ProviderResult | Error) =>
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

test.each<[SignInProvider, ProviderResult | Error, code: string]>([
  ['apple', { idToken: 'token', state: 'of another request' }, 'invalid_token'],
  ['apple', { idToken: null }, 'unknown'],
  ['google', { idToken: null }, 'invalid_token'],
  ['google', new QuorviAuthException('canceled'), 'canceled'],
  ['google', new TypeError('a fault of the plug-in'), 'unknown'],
])('%s answering %o fails with "%s"', (provider, answer, code) =>
  expect(signIn(provider, answer)).rejects.toMatchObject({ code }),
)

test('a provider that fails without a word on a phone without a network failed for want of one', async () => {
  phone.isOnline = false
  await expect(signIn('apple', new Error('1000'))).rejects.toMatchObject({ code: 'network_error' })
})
