import { expect, test } from 'vitest'

import configuration from '../../../config/local.json'
import { loadEnvironment } from '../environment'
import { fakePhone } from '../testing'

const kept: string[] = []
fakePhone('android', {
  SocialLogin: {
    initialize: () => {},
    login: () => (kept.push('token'), { result: { idToken: 'token' } }),
    logout: () => void kept.pop(),
  },
})

test('an Android phone keeps no token of Google', async () => {
  loadEnvironment(JSON.stringify(configuration))
  const { services } = await import('./phone')
  expect(await services.signIn('google', 'state')).toMatchObject({ idToken: 'token' })
  expect(kept).toEqual([])
})
