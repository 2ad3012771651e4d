export type SignInFailure = 'invalid_token' | 'network_error' | 'unsupported_provider' | 'unknown' | 'canceled'

/** Why a provider did not let somebody in. */
export class QuorviAuthException extends Error {
  override readonly name = 'QuorviAuthException'

  constructor(
    readonly code: SignInFailure,
    /** Which provider the application cannot use. */
    readonly provider = '',
  ) {
    super(code)
  }
}
