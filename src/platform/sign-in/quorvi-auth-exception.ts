export type SignInFailure = 'invalid_token' | 'network_error' | 'unsupported_provider' | 'unknown' | 'canceled'

/** A sign-in at a provider has failed. */
export class QuorviAuthException extends Error {
  override readonly name = 'QuorviAuthException'

  constructor(
    readonly code: SignInFailure,
    /** Only for "unsupported_provider". */
    readonly provider = '',
  ) {
    super(code)
  }
}
