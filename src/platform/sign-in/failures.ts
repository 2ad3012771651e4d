/*
 * Translates the errors of the providers' services into `QuorviAuthException`. An error that
 * already is one passes through unchanged. Otherwise the provider's own table is searched for the
 * code, then two special cases of Kakao are tried, and what is left becomes "unknown".
 */
import { QuorviAuthException } from './quorvi-auth-exception'
import type { SignInProvider } from './provider'

interface ServiceFailure {
  readonly code?: unknown
  readonly message?: unknown
}

/** What each service calls its failures; every other one is unknown. */
const codes: Record<SignInProvider, Readonly<Record<string, 'canceled' | 'invalid_token' | 'network_error'>>> = {
  apple: { canceled: 'canceled', failed: 'invalid_token', invalidResponse: 'invalid_token' },
  google: { sign_in_canceled: 'canceled', canceled: 'canceled', network_error: 'network_error' },
  kakao: { CANCELED: 'canceled', USER_CANCELLED: 'canceled' },
}

/** A failure of a provider's own service, in the words of this application. */
export function toAuthException(provider: SignInProvider, error: unknown): QuorviAuthException {
  if (error instanceof QuorviAuthException) return error
  // Anything can be thrown, even null, from which no property could be read.
  const { code, message } = (error ?? {}) as ServiceFailure
  const known = codes[provider][String(code)]
  if (known) return new QuorviAuthException(known)
  if (provider === 'kakao' && code === 'NotSupportError') {
    return new QuorviAuthException('unsupported_provider', 'KakaoTalk')
  }
  // With the message "network lost", Kakao's unlisted code "E1" gives "network_error", but an
  // error without a code gives "unknown".
  const isNetwork = provider === 'kakao' && code !== undefined && String(message).includes('network')
  return new QuorviAuthException(isNetwork ? 'network_error' : 'unknown')
}
