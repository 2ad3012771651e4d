import { createHash } from 'node:crypto'

import { beforeAll, expect, test } from 'vitest'

import configuration from '../../../config/local.json'
import { loadEnvironment } from '../environment'
import { fakePhone } from '../testing'
import type { SignInProvider } from './provider'

let obstacle = ''
const login = ({ options }: { options?: { nonce?: string } }) =>
  obstacle ? Promise.reject(new Error(obstacle)) : { result: { idToken: options?.nonce } }

/** An iPhone knows Google only by a client of its own. */
function initialize({ google, apple }: { google?: { iOSClientId?: string }; apple?: object }) {
  if (!google?.iOSClientId && !apple) throw new Error('No provider was initialized')
}

fakePhone('ios', { SocialLogin: { initialize, login } })
const { services } = await import('./phone')

beforeAll(() => loadEnvironment(JSON.stringify(configuration)))

test('an iPhone marks the id token of Google, and the backend gets what the mark was made of', async () => {
  const { idToken, nonce } = (await services.signIn('google', 'state'))!
  expect(idToken).toBe(createHash('sha256').update(nonce!).digest('hex'))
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
])('%s: "%s" is understood', async (provider, message, expected) => {
  obstacle = message
  await expect(services.signIn(provider, 'state')).rejects.toMatchObject(expected)
})
