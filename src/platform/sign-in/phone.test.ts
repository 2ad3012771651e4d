/*
 * Tests the sign-in on an iPhone with fake plug-ins that keep their state here: the stored tokens,
 * the open browser pages and the error that a login throws. Apple and Google go through
 * `SocialLogin`, whereas Kakao opens a page and returns no token. The table of messages at the end
 * sets `loginError` and does not reset it, so tests of a successful Apple or Google sign-in must
 * stand before it.
 */
import { createHash } from 'node:crypto'

import { beforeAll, expect, test } from 'vitest'

import configuration from '../../../config/local.json'
import { loadEnvironment } from '../environment'
import { fakePhone } from '../testing'
import type { SignInProvider } from './provider'

let loginError = ''
const storedTokens = new Set<SignInProvider>()

function login({ provider, options }: { provider: SignInProvider; options?: { nonce?: string } }) {
  if (loginError) throw new Error(loginError)
  storedTokens.add(provider)
  // Returns the nonce as the token, so that a test can see what has reached the plug-in.
  return { result: { idToken: options?.nonce ?? 'token' } }
}

/** On an iPhone Google needs a client id of its own. */
function initialize({ google, apple }: { google?: { iOSClientId?: string }; apple?: object }) {
  // The Apple sign-in passes only `apple`, which is accepted without a client id.
  if (!google?.iOSClientId && !apple) throw new Error('No provider was initialized')
}

const openPages: string[] = []

fakePhone('ios', {
  SocialLogin: {
    initialize,
    login,
    logout: ({ provider }: { provider: SignInProvider }) => void storedTokens.delete(provider),
  },
  Browser: { open: ({ url }: { url: string }) => void openPages.push(url), close: () => void openPages.pop() },
  Preferences: { get: () => ({ value: null }), set: () => {}, remove: () => {} },
})
const { services } = await import('./phone')
const { takeCodeVerifier } = await import('.')

beforeAll(() => loadEnvironment(JSON.stringify(configuration)))

test('on an iPhone the Google token contains the hash of the nonce that the backend receives', async () => {
  const { idToken, nonce } = (await services.signIn('google', 'state'))!
  // The service returns the plain nonce but gives the plug-in its hash, so hashing the nonce again
  // must produce the token.
  expect(idToken).toBe(createHash('sha256').update(nonce!).digest('hex'))
})

test('on an iPhone no Apple token stays stored after the sign-in', async () => {
  expect(await services.signIn('apple', 'state')).toMatchObject({ idToken: 'token' })
  expect(storedTokens).not.toContain('apple')
})

test('on an iPhone the page of Kakao stays open until its result has arrived', async () => {
  expect(await services.signIn('kakao', 'state')).toBe(null)
  expect(openPages).toEqual([expect.stringContaining('/auth/v1/authorize?provider=kakao')])
  await takeCodeVerifier()
  // Polls because `takeCodeVerifier` starts to close the page without waiting for it.
  await expect.poll(() => openPages).toEqual([])
})

/** Messages of the phones' systems, which the plug-in passes on. */
test.each<[SignInProvider, string, object]>([
  ['google', 'Google Sign-In failed: activity is cancelled by the user.', { code: 'canceled' }],
  ['google', 'The user canceled the sign-in flow.', { code: 'canceled' }],
  ['google', 'java.lang.RuntimeException: Cannot get getAuthorizationResultFromIntent', { code: 'canceled' }],
  ['google', 'Google Sign-In failed: Network error', { code: 'network_error' }],
  ['google', 'Google Sign-In failed: No credentials available', { name: 'Error' }],
  [
    'apple',
    'The operation couldn’t be completed. (com.apple.AuthenticationServices.AuthorizationError error 1001.)',
    { code: 'canceled' },
  ],
  [
    'apple',
    '작업을 완료할 수 없습니다. (com.apple.AuthenticationServices.AuthorizationError 오류 1001.)',
    { code: 'canceled' },
  ],
])('%s: the message "%s" has the right error code', async (provider, message, expected) => {
  loginError = message
  // "No credentials available" matches none of the patterns, so the plug-in's error must arrive
  // untranslated, which its name "Error" shows.
  await expect(services.signIn(provider, 'state')).rejects.toMatchObject(expected)
})
