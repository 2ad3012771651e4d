/*
 * Checks that a Google sign-in on Android cleans up after itself: the fake `login` stores a token,
 * which only a call of `logout` removes.
 */
import { expect, test } from 'vitest'

import configuration from '../../../config/local.json'
import { loadEnvironment } from '../environment'
import { fakePhone } from '../testing'

const storedTokens: string[] = []
fakePhone('android', {
  SocialLogin: {
    initialize: () => {},
    login: () => (storedTokens.push('token'), { result: { idToken: 'token' } }),
    logout: () => void storedTokens.pop(),
  },
})

test('on Android no Google token stays stored after the sign-in', async () => {
  // The Google sign-in reads its client id from the environment, so this must come first.
  loadEnvironment(JSON.stringify(configuration))
  const { services } = await import('./phone')
  expect(await services.signIn('google', 'state')).toMatchObject({ idToken: 'token' })
  expect(storedTokens).toEqual([])
})
