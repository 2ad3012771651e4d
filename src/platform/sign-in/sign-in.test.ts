/*
 * Tests how `signInAt` judges a provider's answer, with fake services passed as its second
 * argument. Connectivity is mocked because it decides what an unrecognised error becomes:
 * "unknown" online and "network_error" offline.
 */
import { expect, test, vi } from 'vitest'

import { QuorviAuthException, signInAt, type SignInProvider } from '.'
import type { ProviderResult } from './provider'

/**
 * Vitest moves `vi.mock` above the imports, so the object that its factory uses must be hoisted as
 * well.
 */
const phone = vi.hoisted(() => ({ isOnline: true }))
vi.mock('#/platform/connectivity', () => ({ checkOnlineStatus: async () => phone.isOnline }))

const signIn = (provider: SignInProvider, result: ProviderResult | Error) =>
  signInAt(
    provider,
    Promise.resolve({
      signIn: async () => {
        if (result instanceof Error) throw result
        return result
      },
      signOut: async () => undefined,
    }),
  )

test('an ID token is accepted if the provider returns no state', async () => {
  // A missing state counts as the one that was sent; only a different one is rejected.
  expect(await signIn('google', { idToken: 'token' })).toEqual({ idToken: 'token' })
})

test.each<[SignInProvider, ProviderResult | Error, code: string]>([
  ['apple', { idToken: 'token', state: 'of another request' }, 'invalid_token'],
  ['apple', { idToken: null }, 'unknown'],
  ['google', { idToken: null }, 'invalid_token'],
  ['google', new QuorviAuthException('canceled'), 'canceled'],
  ['google', new TypeError('a fault of the plug-in'), 'unknown'],
])('signing in at %s with the result %o rejects with "%s"', (provider, result, code) =>
  expect(signIn(provider, result)).rejects.toMatchObject({ code }),
)

test('an unknown error of the provider is a network error if the phone is offline', async () => {
  // Not set back afterwards, so tests that expect "unknown" for a plain error must run before this
  // one.
  phone.isOnline = false
  await expect(signIn('apple', new Error('1000'))).rejects.toMatchObject({ code: 'network_error' })
})
