import { createHash } from 'node:crypto'

import { beforeAll, expect, test } from 'vitest'

import configuration from '../../../config/local.json'
import { loadEnvironment } from '../environment'
import { fakePhone } from '../testing'
import type { SignInProvider } from './provider'

let obstacle = ''
const kept = new Set<SignInProvider>()

function login({ provider, options }: { provider: SignInProvider; options?: { nonce?: string } }) {
  if (obstacle) throw new Error(obstacle)
  kept.add(provider)
  return { result: { idToken: options?.nonce ?? 'token' } }
}

/** An iPhone knows Google only by a client of its own. */
function initialize({ google, apple }: { google?: { iOSClientId?: string }; apple?: object }) {
  if (!google?.iOSClientId && !apple) throw new Error('No provider was initialized')
}

const windows: string[] = []

fakePhone('ios', {
  SocialLogin: {
    initialize,
    login,
    logout: ({ provider }: { provider: SignInProvider }) => void kept.delete(provider),
  },
  Browser: { open: ({ url }: { url: string }) => void windows.push(url), close: () => void windows.pop() },
  Preferences: { get: () => ({ value: null }), set: () => {}, remove: () => {} },
})
const { services } = await import('./phone')
const { takeCodeVerifier } = await import('.')

beforeAll(() => loadEnvironment(JSON.stringify(configuration)))

test('an iPhone marks the id token of Google, and the backend gets what the mark was made of', async () => {
  const { idToken, nonce } = (await services.signIn('google', 'state'))!
  expect(idToken).toBe(createHash('sha256').update(nonce!).digest('hex'))
})

test('an iPhone keeps no token of Apple in the clear', async () => {
  expect(await services.signIn('apple', 'state')).toMatchObject({ idToken: 'token' })
  expect(kept).not.toContain('apple')
})

test('an iPhone asks at Kakao over the application until the answer has come', async () => {
  expect(await services.signIn('kakao', 'state')).toBe(null)
  expect(windows).toEqual([expect.stringContaining('/auth/v1/authorize?provider=kakao')])
  await takeCodeVerifier()
  await expect.poll(() => windows).toEqual([])
})

/** As the systems put it, and the plug-in hands it on. */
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
])('%s: "%s" is understood', async (provider, message, expected) => {
  obstacle = message
  await expect(services.signIn(provider, 'state')).rejects.toMatchObject(expected)
})
