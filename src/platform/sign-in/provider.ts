export type SignInProvider = 'apple' | 'google' | 'kakao'

/** Proves to the backend who the user is. */
export interface IdToken {
  readonly idToken: string
  /** Set if the token contains the hash of a nonce. */
  readonly nonce?: string
}

/** The result of a successful sign-in at the provider. */
export interface ProviderResult extends Omit<IdToken, 'idToken'> {
  readonly idToken: string | null
  /** The returned OAuth "state", if the provider's SDK exposes it. */
  readonly state?: string
}

/** Expected failures reject with a `QuorviAuthException`, others with any error. */
export interface ProviderServices {
  /** Resolves to null if the user signs in in the phone's browser: a deep link then returns the result. */
  signIn(this: void, provider: SignInProvider, state: string): Promise<ProviderResult | null>
  signOut(this: void, provider: SignInProvider): Promise<void>
}
