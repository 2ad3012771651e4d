import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import type { SignInProvider } from '#/platform/sign-in'

/** With whom this session began, as its token says: the account itself may be known to several providers. */
export function providerFromAccessToken(token: string): SignInProvider {
  try {
    const payload = token.split('.')[1]!.replaceAll('-', '+').replaceAll('_', '/')
    const claims: unknown = JSON.parse(atob(payload))
    const claim = isJsonObject(claims) ? claims.provider : null
    const name = typeof claim === 'string' ? claim.toLowerCase() : null
    return name === 'apple' || name === 'kakao' ? name : 'google'
  } catch (error) {
    logger.error('The access token names no provider', error)
    return 'google'
  }
}
