/*
 * Builds tokens with a dummy signature to check that only the top-level `provider` claim counts,
 * in any letter case, and that Google is the answer without one.
 */
import { expect, test } from 'vitest'

import { providerFromAccessToken } from './session-provider'

const token = (claims: object) => `head.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.signature`

test.each([
  [token({ provider: 'Kakao', app_metadata: { provider: 'google' }, name: '하루한곡' }), 'kakao'],
  [token({ provider: 'apple' }), 'apple'],
  [token({ app_metadata: { provider: 'kakao' } }), 'google'],
  ['no token', 'google'],
])('the provider of the token %s is %s', (accessToken, provider) =>
  expect(providerFromAccessToken(accessToken)).toBe(provider),
)
