import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import type { SignInProvider } from '#/platform/sign-in'

/** Returns the provider of this session. The account itself may be linked to several. */
export function providerFromAccessToken(token: string): SignInProvider {
  try {
    const payload = token.split('.')[1]!.replaceAll('-', '+').replaceAll('_', '/')
    const claims: unknown = JSON.parse(atob(payload))
    const claim = isJsonObject(claims) ? claims.provider : null
    const name = typeof claim === 'string' ? claim.toLowerCase() : null
    return name === 'apple' || name === 'kakao' ? name : 'google'
  } catch (error) {
    logger.error('Reading the provider of the access token failed', error)
    return 'google'
  }
}
